namespace Magpie.Engine;

/// Lets all agents walk, and those who overlap make room for each other.
sealed class AgentList(LoopState loop)
{
    // Metres a second.
    const float Pushing = 2;

    readonly List<NavAgent> crowd = new(128);
    readonly List<Vector2> places = new(128), steps = new(128);

    public void Frame()
    {
        loop.Ground.Update();
        if (loop.Delta == 0) return;
        crowd.Clear();
        foreach (var agent in loop.LiveLists.Of<NavAgent>())
        {
            agent.Walk(loop.Delta);
            if (agent.Priority > 0 && agent.OnMesh) crowd.Add(agent);
        }
        MakeRoom(loop.Delta);
    }

    void MakeRoom(float delta)
    {
        places.Clear();
        steps.Clear();
        foreach (var agent in crowd)
        {
            places.Add(new(agent.Node.Position.X, agent.Node.Position.Z));
            steps.Add(default);
        }
        for (int i = 0; i < crowd.Count; i++)
            for (int k = 0; k < i; k++)
            {
                var apart = places[i] - places[k];
                float room = crowd[i].Radius + crowd[k].Radius, distance = apart.LengthSquared();
                if (distance >= room * room || crowd[i].Priority != crowd[k].Priority) continue;
                distance = MathF.Sqrt(distance);
                // Two on one spot part to the sides.
                var push = (distance > NavMesh.Hair ? apart / distance : Vector2.UnitX) * ((room - distance) / 2);
                if (Meet(crowd[i].Velocity, crowd[k].Velocity)) push += 2 * new Vector2(-push.Y, push.X);
                steps[i] += push;
                steps[k] -= push;
            }
        for (int i = 0; i < crowd.Count; i++)
        {
            float length = steps[i].Length();
            if (length > NavMesh.Hair) crowd[i].Yield(steps[i] * MathF.Min(1, Pushing * delta / length), delta);
        }
    }

    /// Two agents that walk against each other would push for ever, so each steps to its right. One that stands is passed like that, too.
    static bool Meet(Vector3 a, Vector3 b) => a != b && (a == default || b == default || Vector3.Dot(a, b) < .5f * a.Length() * b.Length());

    /// Adds the ways of all agents to the debug lines.
    public void Draw()
    {
        foreach (var agent in loop.LiveLists.Of<NavAgent>()) agent.DrawWay(Color.Hex("FFE45C"));
    }
}
