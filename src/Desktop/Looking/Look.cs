using Magpie.Core;
using System.Globalization;

namespace Magpie.Desktop;

/// Draws something of the game by name into a file, without a screen and always the same: "look NAME FILE.png".
static class Look
{
    enum Eye { Own, Above, Run }

    public static int Run(string[] words)
    {
        string? name = null, file = null;
        var size = new Vector2(540, 960);
        float seconds = .5f;
        ulong seed = 1;
        var eye = Eye.Own;
        bool lines = false;
        for (int i = 0; i < words.Length; i++)
            switch (words[i])
            {
                case "--size": size = ReadSize(Value(ref i)); break;
                case "--seconds": seconds = float.Parse(Value(ref i), CultureInfo.InvariantCulture); break;
                case "--seed": seed = ulong.Parse(Value(ref i), CultureInfo.InvariantCulture); break;
                case "--above": eye = Eye.Above; break;
                case "--run": eye = Eye.Run; break;
                case "--lines": lines = true; break;
                case var word when name == null: name = word; break;
                case var word: file = word; break;
            }
        if (name == null || file == null) throw new StartException("Say what to look at and where to put the picture: look \"run/pad gull\" gull.png");

        using var window = GameWindow.OpenUnseen(size);
        Loop.Start(new() { Seed = seed, Screen = window.Size, Renderer = new GlRenderer(window.Gl) });
        StartUp.Begin();
        Loop.Frame(0);
        DebugLines.On = lines;
        if (Scenes.IndexOf(name) >= 0) Scenes.Load(name);
        else if (Template.Exists(name)) Stage(name, eye);
        else throw new StartException($"There is no template, map or scene called \"{name}\".");
        Loop.Frame(0);
        Loop.Play(seconds);
        window.TakePhoto().Save(file);
        Loop.End();
        return 0;

        string Value(ref int i) => i + 1 < words.Length ? words[++i] : throw new StartException($"{words[i]} needs a value after it.");
    }

    static Vector2 ReadSize(string text)
    {
        string[] parts = text.Split('x');
        return parts.Length == 2 && int.TryParse(parts[0], out int width) && int.TryParse(parts[1], out int height) && width > 0 && height > 0
            ? new(width, height) : throw new StartException($"A size is written like 540x960, not \"{text}\".");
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
