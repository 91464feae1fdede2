using Magpie.Core;
using Magpie.Player;

namespace Magpie.Home;

/// Builds what is seen behind the pages of the nest: the yard, the hero in it and the sky.
static class HomeYard
{
    [Template("home/yard")]
    public static Node Build()
    {
        var yard = new Node("Yard");
        yard.Add(new MeshView { Mesh = "home/Yard" });

        var eye = yard.Child("Eye", new(0, 3.4f, -15));
        eye.LocalAngles = new(13, 0, 0);
        var camera = eye.Add(new Camera { Fov = 36 });

        var hero = ((Template)"hero/[CHARACTER]").Build();
        hero.LocalAngles = new(0, 180, 0);
        yard.Add(hero);
        foreach (string hidden in (string[])["Aim Ring", "Foot Ring"])
            if (hero.FindDeep(hidden) is { } node) node.Active = false;
        yard.Add(new PedestalBehavior { characterBehaviour = hero.Get<CharacterBehaviour>()! });
        yard.Add(((Template)"weather/day light").Build());

        var sky = eye.Child("Sky", new(0, 0, 90));
        sky.Add(new SpriteView { Sprite = "sky/day" });
        sky.Add(new SkyBackdrop { Camera = camera });
        return yard;
    }
}

/// Keeps the sky as large as what the camera sees.
sealed class SkyBackdrop : Component
{
    public required Camera Camera { get; init; }

    protected override void OnEnable()
    {
        Screen.Resized += Fit;
        Fit();
    }

    protected override void OnDisable() => Screen.Resized -= Fit;

    void Fit()
    {
        var sprite = Node.Get<SpriteView>()!.Sprite!;
        float height = 2 * MathF.Tan(Camera.Fov * MathF.PI / 360) * Node.LocalPosition.Z;
        var size = sprite.Size / sprite.PixelsPerUnit;
        Node.LocalScale = new(height * Screen.Size.X / Screen.Size.Y / size.X, height / size.Y, 1);
    }
}
