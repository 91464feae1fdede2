using Magpie.Art;
using Magpie.Art.Kit;
using Magpie.Engine;

namespace Magpie.Bake;

/// Turns the models of the catalogue into what the game draws.
static class Models
{
    public static byte[] Bake() => Pack.Write(Catalogue.Models.Concat(Catalogue.Models.Where(m => m.Key.StartsWith("hero/") || m.Key.StartsWith("raider/")).Select(Small)).AsParallel()
        .Select(m => KeyValuePair.Create(m.Key, MeshFile.Write(Mesh(m.Key, m.Value())))));

    /// Birds come in crowds.
    static KeyValuePair<string, Func<Model>> Small(KeyValuePair<string, Func<Model>> model) => KeyValuePair.Create(model.Key + MeshFile.Small, () => Sculpt.Coarse(model.Value));

    static Mesh Mesh(string name, Model model) => new(
        Array.ConvertAll(model.Vertices, v => new Engine.Vertex
        {
            Position = v.Position, Normal = v.Normal, Color = new Color(v.Colour.X, v.Colour.Y, v.Colour.Z),
            Gloss = Byte(v.Gloss), Glow = Byte(v.Glow), Open = Byte(v.Ao), Bone = v.Bone,
        }),
        Array.ConvertAll(model.Indices, i => (int)i),
        Array.ConvertAll(model.Bones, b => new Engine.Bone(b.Name, b.Parent, b.Pivot)), name);

    static byte Byte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + .5f);
}
