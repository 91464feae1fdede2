using Magpie.Core;

namespace Magpie.Desktop;

/// Draws something of the game by name into a file, without a screen and always the same: "look NAME FILE.png".
static class Look
{
    public static int Run(StartOptions options)
    {
        var (name, file) = (options.Names[0], options.Names[1]);
        using var window = GameWindow.OpenUnseen(options.Size);
        Loop.Start(new() { Seed = options.Seed ?? 1, Data = options.Data, Screen = window.Size, Renderer = window.Renderer });
        StartUp.Begin();
        Loop.Frame(0);
        DebugLines.On = options.Lines;
        if (Scenes.IndexOf(name) >= 0) Scenes.Load(name);
        else if (Template.Exists(name)) Stage(name, options.Eye);
        else throw new StartException($"There is no template, map or scene called \"{name}\".");
        Loop.Frame(0);
        Loop.Play(options.Seconds);
        window.TakePhoto().Save(file);
        Loop.End();
        return 0;
    }

    /// The thing alone, in sunlight, with a camera that shows all of it.
    static void Stage(Template template, Eye eye)
    {
        Scenes.Define("Look", scene =>
        {
            var node = scene.Add(template.Build());
            var views = new List<View>();
            node.GetInChildren(views, inactive: true);
            var bounds = views.Count == 0 ? new Bounds(Vector3.UnitY, Vector3.One * 2) : views[0].Bounds;
            foreach (var view in views) bounds = bounds.With(view.Bounds);

            scene.Add(new Node("Sun") { LocalAngles = new(50, -30, 0) }).Add(new Sun());
            var camera = scene.Add(new Node("Camera"));
            camera.Add(new Camera { Fov = eye == Eye.Run ? 60 : 30, Curved = eye == Eye.Run });
            camera.LocalAngles = eye switch { Eye.Above => new(90, 0, 0), Eye.Run => new(67, 0, 0), _ => new(20, 205, 0) };
            float radius = bounds.Size.Length() / 2, narrow = Math.Min(1, Screen.Size.X / Screen.Size.Y);
            camera.LocalPosition = eye == Eye.Run ? new(0, 20, -8.5f) : bounds.Center - camera.Forward * radius / MathF.Sin(15 * MathF.PI / 180) / narrow;
        });
        Scenes.Load("Look");
    }
}
