namespace Magpie.Engine;

/// <summary>The parts of the state that belong to the engine's folders. Most are made when they are first needed.</summary>
sealed partial class LoopState
{
    PlatformState? _platform;
    InputState? _input;
    PostedCalls? _calls;
    CollisionWorld? _collision;
    BodyWorld? _bodies;
    NavGround? _ground;
    AgentList? _agents;
    AnimatorList? _animators;
    PointerDesk? _pointer;
    LayoutDesk? _layout;
    Picture? _picture;
    SoundDesk? _sound;
    DebugLineList? _lines;
    DataFolder? _data;
    StoredValues? _stored;
    AssetShelf? _assets;
    NamedEasings? _easings;

    public PlatformState Platform => _platform ??= new(Options);
    public InputState Input => _input ??= new(this);
    public PostedCalls Calls => _calls ??= new();
    public CollisionWorld Collision => _collision ??= new(this);
    public BodyWorld Bodies => _bodies ??= new(this);
    public NavGround Ground => _ground ??= new();
    public AgentList Agents => _agents ??= new(this);
    public AnimatorList Animators => _animators ??= new();
    public PointerDesk Pointer => _pointer ??= new(this);
    public LayoutDesk Layout => _layout ??= new(this);
    public Picture Picture => _picture ??= new(this);
    public SoundDesk Sound => _sound ??= new(this);
    public DebugLineList Lines => _lines ??= new(this);
    public DataFolder Data => _data ??= new(Options.Data);
    public StoredValues Stored => _stored ??= new(this);
    public AssetShelf Assets => _assets ??= new(Options.Content);
    public NamedEasings Easings { get => _easings ??= new(); set => _easings = value; }
    public readonly TimedQueue<Motion> Motions = new(64);
}
