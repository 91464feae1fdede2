using Magpie.Art.Kit;

namespace Magpie.Art.Models.World;

/// The grounds of all maps. Their roads and squares lie where the maps put landing points, pads and stalls.
static class Lands
{
    const string Cobble = "D8D3C8", Cobble2 = "C6C2BC", Kerb = "A9A9B0";
    static readonly string[] wood = ["D6A46C", "C9945C", "DDB07A", "C08A52"], slabs = ["C9CEDA", "BFC5D3", "D3D7E0"];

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

        for (float z = -62; z < 66; z += 5.4f) land.Thing(((int)(z / 5.4f) & 3) switch { 0 => "world/cliff high", 1 => "world/cliff", 2 => "world/cliff grass", _ => "world/cliff" }, -18.6f + Land.Wave(z * 1.6f + 3, 2.2f), z, 90);
        for (float x = -16; x < 30; x += 5.4f) land.Thing(((int)(x / 5.4f) & 1) == 0 ? "world/cliff" : "world/cliff high", x, 65.4f + Land.Wave(x * 2, 1.2f), 180);
        land.Scatter(420, 3, p => Cliff(p) > 4.5f && land.Inland(p) > 4, "world/fir", "world/fir tall", "world/tree", "world/tree wide", "world/bush", "world/rock");
        land.Scatter(160, 9, p => Shore(p) is > -16 and < -7 && p.Y > -60, "world/rock", "world/rock flat", "world/rock large");
        land.Scatter(500, 21, p => Cliff(p) < -3 && land.Inland(p) > land.Beach(p) + 2 && !land.Trodden(p), "world/grass tuft", "world/grass tuft", "world/flowers");
        land.Scatter(120, 22, p => Cliff(p) < -3 && land.Inland(p) > 1.5f && land.Inland(p) < land.Beach(p) - 1.5f, "world/shells");
        land.Thing("world/boat", 33, -30, 25).Thing("world/buoy", 29, -8).Thing("world/buoy", 30, 34).Thing("world/boat red", 36, 18, -60).Thing("world/rock large", -22, -78).Thing("world/rock large", 12, -80, 40);
        return land;
    }

    /// A town on an island: market square in the middle, a ring road, docks to the south, piers on all sides.
    static Land HarbourTown()
    {
        float Island(Vector2 p) => Land.Box(p, P(0, 0), P(69, 69), 20) + Land.Wave(p.X * 1.2f + p.Y * .9f, 1.8f);
        var land = new Land("Map 2A", P(-98, -98), P(98, 98)) { Inland = Island, Beach = p => 4.5f + Land.Wave(p.X * .9f - p.Y, 1.5f) };

        Vector2[] ring = [P(0, 37), P(22, 35), P(34, 24), P(37, 0), P(34, -24), P(22, -34), P(0, -36), P(-22, -34), P(-35, -24), P(-38, 0), P(-35, 24), P(-22, 35), P(0, 37)];
        land.Way(7, ring);
        land.Way(6, P(4, 12), P(2, 24), P(0, 37), P(0, 62)).Way(6, P(4, -8), P(-2, -22), P(-4, -36), P(-6, -60));
        land.Way(6, P(14, 2), P(24, 0), P(37, 0), P(46, -12), P(62, -16)).Way(6, P(-8, 2), P(-24, 0), P(-38, 0), P(-46, -10), P(-64, -14));
        land.Way(4, P(34, 24), P(44, 34), P(50, 44)).Way(4, P(-35, 24), P(-52, 32)).Way(4, P(-22, 35), P(-24, 46)).Way(4, P(22, 35), P(26, 42));
        land.Way(4, P(-35, -24), P(-34, -54)).Way(4, P(22, -34), P(24, -56)).Way(4, P(46, 12), P(37, 6)).Way(4, P(-44, 8), P(-38, 4));
        // The market square, paved in two tones.
        land.Paint(p => Land.Box(p, P(4, 2), P(15, 13), 4), Cobble, Cobble2, Kerb);
        land.Paint(p => 7.4f - Vector2.Distance(p, P(4, 2)), "E6E1D6", "DAD5CA", Kerb);
        // Rooms round the pads in the north and south.
        land.Yard(p => 7.8f - Vector2.Distance(p, P(0, 52)));
        // Quays: slabs in the south, planks where boats land.
        land.Floor(P(-28, -66), P(36, -46), true, slabs).Floor(P(-66, -22), P(-54, -6), false, wood).Floor(P(54, -26), P(66, -8), false, wood).Floor(P(-7, 60), P(7, 68), true, wood);

        for (int i = 0; i < 4; i++)
        {
            land.Thing(i == 3 ? "world/pier end" : "world/pier", 0, 70.5f + i * 5, 0, lift: PierLift).Thing(i == 3 ? "world/pier end" : "world/pier", -68.5f - i * 5, -14, -90, lift: PierLift);
            land.Thing(i == 3 ? "world/pier end" : "world/pier", 68.5f + i * 5, -18, 90, lift: PierLift).Thing(i == 3 ? "world/pier end" : "world/pier", 20, -68.5f - i * 5, 180, lift: PierLift);
        }
        land.Thing("world/boat", 5, 78, 8).Thing("world/boat red", -5.5f, 83, 190).Thing("world/boat", -77, -9, 80).Thing("world/boat red", 79, -23, 100).Thing("world/boat", 26, -77, 10).Thing("world/boat red", 14, -82, 170).Thing("world/boat", -52, -82, 60);
        land.Scatter(1400, 21, p => Island(p) > land.Beach(p) + 2 && !land.Trodden(p), "world/grass tuft", "world/grass tuft", "world/flowers");
        land.Scatter(260, 5, p => Island(p) is < -9 and > -26 && MathF.Abs(p.X) > 9 && MathF.Abs(p.Y + 16) > 9, "world/rock", "world/rock large", "world/rock flat", "world/buoy");
        return land;
    }

    /// Things in the sea float on the water, but piers are level with the ground.
    const float PierLift = .35f;
}
