namespace Magpie.Tutorial;

/// What a lesson can show, without a lesson: `look lesson/arrow --run --seconds 1`.
sealed class LessonSamples : Component
{
    public required Action Show { get; init; }

    protected override void OnStart() => Show();

    /// An arrow from a bird to a raider who walks away.
    [Template("lesson/arrow")]
    static Node Arrow()
    {
        var field = new Node("Field");
        var controller = field.Add(new TutorialController());
        Node bird = Put("hero/Pica", new(-2, 0, -4)), raider = Put("raider/Crow", new(5, 0, 6));
        field.Add(new LessonSamples
        {
            Show = () =>
            {
                controller.Init();
                NavigationArrowController.RegisterLineArrow(bird, raider.Position)!.FixArrowToTarget(raider);
                TutorialController.CreateTutorialLabel("FOLLOW THE CROW", raider, new(0, 3.25f, 0));
                raider.MoveTo(new Vector3(1, 0, 8), 4);
            }
        });
        return field;

        Node Put(string mesh, Vector3 at)
        {
            var thing = field.Child(mesh, at);
            thing.Add(new MeshView { Mesh = mesh });
            return thing;
        }
    }
}
