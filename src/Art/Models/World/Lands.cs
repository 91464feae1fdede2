using Magpie.Art.Kit;

namespace Magpie.Art.Models.World;

/// The grounds of all maps. Their roads and squares lie where the maps put landing points, pads and stalls.
static class Lands
{
    const string Joints = "8E8784", Kerb = "7A7988";
    static readonly string[] wood = ["C4935E", "BC8955", "CC9C68", "B78450"], slabs = ["A2A7B5", "9DA2B1", "A9ADB9", "A4A7B2"], market = ["BDB3A2", "B5AB9C", "C4BBAA", "B8B0A6"], circle = ["CFC3AC", "C6B9A3", "D6CCB8"];

    /// What nobody stumbles over.
    static readonly string[] green = ["world/grass tuft", "world/grass tuft", "world/grass tuft", "world/flowers", "world/pebbles"];

    const float QuaySide = 66;

    static Vector2 P(float x, float z) => new(x, z);

    public static Dictionary<string, Func<Model>> All => new(DriftwoodCove().Tiles().Concat(HarbourTown().Tiles()));

    /// One beach path from south to north: cliffs to the left, the surf to the right.
    static Land DriftwoodCove()
    {
        float Shore(Vector2 p) => 19.5f + Land.Wave(p.Y, 2.6f) - p.X;
        float South(Vector2 p) => p.Y + 63 + Land.Wave(p.X * 1.4f, 2.4f);
        float Cliff(Vector2 p) => MathF.Max(-17.5f + Land.Wave(p.Y * 1.6f + 3, 2.2f) - p.X, p.Y - 64 - Land.Wave(p.X * 2, 1.2f));
        var land = new Land("Map 1", P(-58, -92), P(58, 100))
        {
            Inland = p => MathF.Min(Shore(p) + MathF.Max(0, p.Y - 58) * 1.5f, South(p)), Heights = Cliff,
            Beach = p => 5.5f + 9 * Sculpt.Step(-34, -50, p.Y),
        };
        land.Way(5.2f, P(0, -54), P(2, -47), P(2.5f, -40), P(1, -32), P(-2, -26), P(-3, -20), P(-1, -12), P(2, -5), P(2.5f, 3), P(0, 12), P(-1.5f, 20), P(1, 28), P(2.5f, 34), P(1, 40), P(0, 46), P(0, 54));
        land.Way(3.0f, P(-1, -22), P(-6, -22)).Way(3.0f, P(1, 31), P(7, 30));
        land.Yard(p => 7.6f + Land.Wave(p.X * 3 + p.Y * 2, .3f) - Vector2.Distance(p, P(0, 54)));

        // The walls follow the edge of the high ground.
        float West(float z) => -18.6f + Land.Wave(z * 1.6f + 3, 2.2f);
        float North(float x) => 65.4f + Land.Wave(x * 2, 1.2f);
        static float Turn(Func<float, float> line, float at) => MathF.Atan2(line(at + 1) - line(at - 1), 2) * 180 / MathF.PI;
        int wall = 0;
        for (float z = -62; z < 66; z += 4.6f) land.Thing((wall++ & 3) switch { 0 => "world/cliff high", 2 => "world/cliff grass", _ => "world/cliff" }, West(z), z, 90 + Turn(West, z), height: 0);
        for (float x = -16; x < 30; x += 4.6f) land.Thing((wall++ & 1) == 0 ? "world/cliff" : "world/cliff high", x, North(x), 180 - Turn(North, x), height: 0);
        land.Scatter(420, 3, p => Cliff(p) > 4.5f && land.Inland(p) > 4, "world/fir", "world/fir tall", "world/tree", "world/tree wide", "world/bush", "world/rock");
        land.Scatter(160, 9, p => Shore(p) is > -16 and < -7 && p.Y > -60, "world/rock", "world/rock flat", "world/rock large");
        land.Scatter(1800, 21, 2.3f, p => Cliff(p) < -3 && land.Inland(p) > land.Beach(p) + 1 && !land.Trodden(p), green);
        land.Scatter(120, 22, p => Cliff(p) < -3 && land.Inland(p) > 1.5f && land.Inland(p) < land.Beach(p) - 1.5f, "world/shells");
        land.Thing("world/rock large", -22, -78).Thing("world/rock large", 12, -80, 40);
        return land;
    }

    /// A town on an island: market square in the middle, a ring road, docks to the south, piers on all sides.
    static Land HarbourTown()
    {
        // The quay in the south has a straight wall instead of a beach.
        float Quay(Vector2 p) => Sculpt.Step(35, 33, MathF.Abs(p.X - 4)) * Sculpt.Step(-42, -50, p.Y);
        float Island(Vector2 p) => float.Lerp(Land.Box(p, P(0, 0), P(69, 69), 20) + Land.Wave(p.X * 1.2f + p.Y * .9f, 1.8f), p.Y + QuaySide, Quay(p));
        var land = new Land("Map 2A", P(-104, -104), P(104, 104)) { Inland = Island, Beach = p => float.Lerp(4.5f + Land.Wave(p.X * .9f - p.Y, 1.5f), -3, Quay(p)) };

        Vector2[] ring = [P(0, 37), P(22, 35), P(34, 24), P(37, 0), P(34, -24), P(22, -34), P(0, -36), P(-22, -34), P(-35, -24), P(-38, 0), P(-35, 24), P(-22, 35), P(0, 37)];
        land.Way(7, ring);
        land.Way(6, P(4, 12), P(2, 24), P(0, 37), P(0, 62)).Way(6, P(4, -8), P(-2, -22), P(-4, -36), P(-6, -60));
        land.Way(6, P(14, 2), P(24, 0), P(37, 0), P(46, -12), P(62, -16)).Way(6, P(-8, 2), P(-24, 0), P(-38, 0), P(-46, -10), P(-64, -14));
        land.Way(4, P(34, 24), P(44, 34), P(50, 44)).Way(4, P(-35, 24), P(-52, 32)).Way(4, P(-22, 35), P(-24, 50)).Way(4, P(22, 35), P(26, 42));
        land.Way(4, P(-35, -24), P(-34, -54)).Way(4, P(22, -34), P(24, -56)).Way(4, P(46, 12), P(37, 6)).Way(4, P(-44, 8), P(-38, 4));
        // From every door to the next road.
        foreach (var way in new Vector2[][]
        {
            [P(15.2f, 22), P(14.5f, 14)], [P(27.2f, 18), P(27.8f, 10), P(26, 1)], [P(20.5f, 7.9f), P(17, 7.9f)],
            [P(-11.3f, 22), P(-8.5f, 13)], [P(-24.3f, 17.5f), P(-23.6f, 9), P(-23, 1)], [P(-14.5f, 10.8f), P(-9, 10.8f)],
            [P(19.2f, -23), P(18, -34)], [P(22, -8.8f), P(17, -8.8f)], [P(30.5f, -17.7f), P(35, -17.7f)],
            [P(-13.8f, -24), P(-14, -34)], [P(-14.5f, -5.8f), P(-9, -5.8f)], [P(-30.5f, -16.3f), P(-36, -16.3f)],
            [P(-35.7f, 52.5f), P(-36, 50)], [P(-26.6f, 52.5f), P(-26, 50)], [P(-16.3f, 52.5f), P(-16.3f, 50)],
            [P(26, 41), P(26, 50.5f)], [P(41.3f, 50.5f), P(41, 48)], [P(50, 43), P(53.3f, 52)], [P(44.5f, 22.7f), P(35, 21.5f)],
            [P(-52, 31), P(-53, 41)], [P(-41.1f, 37.5f), P(-42, 28)], [P(-48.7f, -4.5f), P(-45, -9)],
            [P(-40, -52), P(-34, -52)], [P(-40.5f, -40.6f), P(-35, -41)], [P(41.5f, -34.4f), P(32, -28)], [P(41.5f, -43.4f), P(39, -35)],
        }) land.Way(2.3f, way);
        land.Way(3.4f, P(-39, 50.4f), P(-24, 50), P(-12, 50.6f), P(-5, 52)).Way(3, P(26, 47), P(41, 48.4f), P(50, 45));
        land.Yard(p => 6 + Land.Wave(p.X * 2 + p.Y * 3, .4f) - Vector2.Distance(p, P(46, 12))).Yard(p => 6 + Land.Wave(p.X * 2 + p.Y * 3, .4f) - Vector2.Distance(p, P(-44, 8)));
        // The market square, paved in two tones.
        float Square(Vector2 p) => Land.Box(p, P(4, 2), P(15, 13), 4);
        land.Paint(Square, Joints, Joints, Kerb).Paving(p => MathF.Min(Square(p), Vector2.Distance(p, P(4, 2)) - 7.9f), P(1.9f, 1.25f), market);
        land.Paint(p => 7.5f - Vector2.Distance(p, P(4, 2)), Joints, Joints, Kerb).Rings(P(4, 2), 1.2f, 7.45f, 1.25f, circle);
        // Rooms round the pads in the north and south.
        land.Yard(p => 7.8f - Vector2.Distance(p, P(0, 52)));
        // Slabs on the quay in the south, planks where boats land on the other sides.
        float Dock(Vector2 p) => Land.Box(p, P(4, -60), P(32, 14), 1);
        land.Paint(Dock, Joints, Joints, Kerb).Paving(p => p.Y < -QuaySide ? -9 : Dock(p), P(2.4f, 2), slabs);
        for (int i = 0; i < 16; i++) land.Thing(i % 3 == 1 ? "world/quay tyres" : "world/quay", -26 + i * 4, -QuaySide - .65f, 180, height: 0);
        land.Floor(P(-66, -22), P(-54, -6), false, wood).Floor(P(54, -26), P(66, -8), false, wood).Floor(P(-7, 60), P(7, 68), true, wood);

        for (int i = 0; i < 4; i++)
        {
            land.Thing(i == 3 ? "world/pier end" : "world/pier", 0, 70.5f + i * 5, 0, height: 0).Thing(i == 3 ? "world/pier end" : "world/pier", -68.5f - i * 5, -14, -90, height: 0);
            land.Thing(i == 3 ? "world/pier end" : "world/pier", 68.5f + i * 5, -18, 90, height: 0).Thing(i == 3 ? "world/pier end" : "world/pier", 20, -68.5f - i * 5, 180, height: 0);
        }
        land.Scatter(7000, 21, 2.3f, p => Island(p) > land.Beach(p) + 1 && !land.Trodden(p), green);
        land.Scatter(260, 5, p => Island(p) is < -9 and > -26 && MathF.Abs(p.X) > 9 && MathF.Abs(p.Y + 16) > 9, "world/rock", "world/rock large", "world/rock flat");
        return land;
    }
}
