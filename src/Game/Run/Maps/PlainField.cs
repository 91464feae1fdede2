using Magpie.Items;

namespace Magpie.Run;

/// Not built yet: the islands. Until then every run takes place on this field.
static class PlainField
{
    const int Tiles = 48;
    const float Side = 2.5f;

    [Template("map/plain field")]
    static Node Build()
    {
        var map = new Node("Plain Field");
        map.Add(new NavSurface { Size = new(Tiles * Side) });
        var ground = map.Child("Ground");
        ground.Layer = Layers.Ground;
        ground.Add(new BoxCollider { Center = new(0, -.5f, 0), Size = new(Tiles * Side, 1, Tiles * Side) });
        ground.Add(new MeshView { Mesh = Grass(), Shadow = false });

        var points = map.Child("Player Spawn Points");
        foreach (var (name, x, z) in ((string, float, float)[])[("South Gate", 0, -34), ("East Hedge", 34, -6), ("West Hedge", -34, 0)])
            points.Child(name, new(x, 0, z)).Add(new SpawnPointData { locationName = name });
        var chests = map.Child("Chests");
        Put(chests, "chest/regular", new(6, 0, -22));
        Put(chests, "chest/regular", new(-18, 0, 8));
        Put(map.Child("Extraction Zones"), "run/extraction zone", Vector3.Zero);
        var searchables = map.Child("Searchables");
        foreach (var (name, x) in ((string, float)[])[("search/bin", -12), ("search/crate", 12), ("search/log", 18)])
            searchables.Child("Point", new(x, 0, -16)).Add(new SearchableSpawnPoint { searchable = name });
        for (int i = 0; i < 24; i++)
        {
            var (x, z) = MathF.SinCos(i * 2.4f);
            Put(map, i % 3 == 0 ? "world/crate" : "world/tree", new Vector3(x, 0, z) * (12 + i * 1.7f));
        }
        map.Add(new Map()).AutoFindReferences();
        return map;

        static void Put(Node parent, string name, Vector3 at)
        {
            var node = Template.Exists(name) ? ((Template)name).Build() : new Node(name) { Layer = Layers.Obstacle };
            if (node.Layer == Layers.Obstacle)
            {
                node.Add(new MeshView { Mesh = name });
                node.Add(new BoxCollider { Center = new(0, 1, 0), Size = new(1, 2, 1) });
            }
            node.LocalPosition = at;
            parent.Add(node);
        }
    }

    /// In small tiles, because the ground bends away from the camera at its corners.
    static Mesh Grass()
    {
        var vertices = new Vertex[(Tiles + 1) * (Tiles + 1)];
        var indices = new List<int>();
        for (int z = 0; z <= Tiles; z++)
            for (int x = 0; x <= Tiles; x++)
            {
                int i = z * (Tiles + 1) + x, above = i + Tiles + 1;
                vertices[i] = new() { Position = new Vector3(x - Tiles / 2, 0, z - Tiles / 2) * Side, Normal = Vector3.UnitY, Color = new(118, 168, 72), Open = 255 };
                if (x < Tiles && z < Tiles) indices.AddRange([i, above, above + 1, i, above + 1, i + 1]);
            }
        return new(vertices, [.. indices]);
    }
}
