using System.Runtime.CompilerServices;

namespace Magpie.Engine;

/// The nodes that an animator moves, and how they stand at rest: the bones of its mesh, and others that a clip calls by name.
sealed class Puppet
{
    readonly Animator animator;
    readonly MeshView? view;
    readonly Node[] joints;
    readonly List<Part> parts = [];

    /// A node that is no bone. Only those sides of it are written that some clip moves.
    sealed class Part(Node node)
    {
        public readonly Node Node = node;
        public bool Turns, Moves, Sizes;
        // Where it is at home, and where it was put last.
        public Vector3 Home = PlaceOf(node), Put = PlaceOf(node), HomeSize = FullSize(node), PutSize = node.LocalScale;
        public Quaternion HomeTurn = node.LocalRotation, PutTurn = node.LocalRotation;

        // In the interface a node hangs on its anchors.
        public static Vector3 PlaceOf(Node node) => node is RectNode rect ? new(rect.Anchored, 0) : node.LocalPosition;

        public static void Place(Node node, Vector3 at)
        {
            if (node is RectNode rect) rect.Anchored = new(at.X, at.Y);
            else node.LocalPosition = at;
        }

        /// What has no size waits to pop up.
        public static Vector3 FullSize(Node node) => node.LocalScale == Vector3.Zero ? Vector3.One : node.LocalScale;
    }

    public Puppet(Animator animator)
    {
        this.animator = animator;
        view = FindView(animator.Node);
        joints = view?.Bones ?? [];
        Rest = new Vector3[joints.Length];
        for (int i = 0; i < joints.Length; i++)
        {
            var bone = view!.Mesh.Bones[i];
            Rest[i] = bone.Parent < 0 ? bone.Pivot : bone.Pivot - view.Mesh.Bones[bone.Parent].Pivot;
        }
    }

    Vector3[] Rest { get; }
    public int Count => joints.Length + parts.Count;
    public string Model => view?.Mesh.Name ?? "";
    /// The mesh has been changed for another one.
    public bool IsStale => view != null && (view.Bones != joints || view.IsDestroyed);

    static MeshView? FindView(Node node)
    {
        MeshView? rigid = null;
        foreach (var view in Views(node))
        {
            if (view.Bones.Length > 0) return view;
            rigid ??= view;
        }
        return rigid;
    }

    static List<MeshView> Views(Node node)
    {
        var views = new List<MeshView>();
        node.GetInChildren(views, inactive: true);
        return views;
    }

    /// For each bone of a track its place here, -1 when this model lacks it.
    public int[] PlacesOf(AnimTrack track)
    {
        var places = joints.Length > 0 ? track.PlacesIn(view!.Mesh) : [.. track.Bones.Select(_ => -1)];
        if (Array.IndexOf(places, -1) < 0) return places;
        places = [.. places];
        for (int i = 0; i < places.Length; i++)
            if (places[i] < 0) places[i] = PlaceOf(track.Bones[i]);
        return places;
    }

    int PlaceOf(BoneMotion motion)
    {
        var node = motion.Bone != "" ? animator.Node.FindDeep(motion.Bone) : animator.MovesNode ? animator.Node : null;
        if (node == null) return -1;
        int i = parts.FindIndex(p => p.Node == node);
        if (i < 0)
        {
            i = parts.Count;
            parts.Add(new(node));
        }
        parts[i].Turns |= motion.Turns.Length > 0;
        parts[i].Moves |= motion.Moves.Length > 0;
        parts[i].Sizes |= motion.Sizes.Length > 0;
        return joints.Length + i;
    }

    /// Whether a layer may move them, by their number.
    public bool[] Mask(string below)
    {
        var top = animator.Node.FindDeep(below);
        var mask = new bool[Count];
        for (int i = 0; i < mask.Length; i++) mask[i] = top != null && NodeAt(i).IsBelow(top);
        return mask;
    }

    Node NodeAt(int i) => i < joints.Length ? joints[i] : parts[i - joints.Length].Node;

    public void Write(ReadOnlySpan<BonePose> pose)
    {
        var rest = Rest;
        for (int i = 0; i < joints.Length; i++)
            joints[i].PutLocal(rest[i] + pose[i].Move, Quaternion.Normalize(pose[i].Turn), pose[i].Size);
        for (int i = 0; i < parts.Count; i++) Write(parts[i], pose[joints.Length + i]);
    }

    static void Write(Part part, in BonePose pose)
    {
        var node = part.Node;
        // If other code has moved the node since, its new place is the one that the animation starts from.
        if (part.Turns)
        {
            if (node.LocalRotation != part.PutTurn) part.HomeTurn = node.LocalRotation;
            node.LocalRotation = part.PutTurn = Quaternion.Normalize(part.HomeTurn * pose.Turn);
        }
        if (part.Moves)
        {
            var place = Part.PlaceOf(node);
            if (place != part.Put) part.Home = place;
            part.Put = part.Home + Vector3.Transform(pose.Move, part.HomeTurn);
            Part.Place(node, part.Put);
        }
        if (part.Sizes)
        {
            if (node.LocalScale != part.PutSize) part.HomeSize = Part.FullSize(node);
            node.LocalScale = part.PutSize = part.HomeSize * pose.Size;
        }
    }
}

/// How a bone stands against its rest.
struct BonePose
{
    public Quaternion Turn;
    public Vector3 Move, Size;

    public static readonly BonePose Rest = new() { Turn = Quaternion.Identity, Size = Vector3.One };
}

/// Lays clips over each other. All animators of a loop share one, because a pose is written to the nodes at once.
sealed class PoseMixer
{
    /// Several clips of one layer on their way to one pose, each side of a bone with the shares it has got so far.
    public struct Sum
    {
        public Vector4 Turn;
        public Vector3 Move, Size;
        public float Turns, Moves, Sizes;
    }

    BonePose[] pose = new BonePose[64];
    Sum[] sums = new Sum[64];
    int count;

    public ReadOnlySpan<BonePose> Pose => pose.AsSpan(0, count);
    public ReadOnlySpan<Sum> Sums => sums.AsSpan(0, count);

    public void Begin(int bones)
    {
        count = bones;
        if (pose.Length < bones)
        {
            pose = new BonePose[bones * 2];
            sums = new Sum[bones * 2];
        }
        pose.AsSpan(0, bones).Fill(BonePose.Rest);
    }

    /// One clip over all that is there.
    public void Lay(AnimTrack track, int[] places, float phase, float weight, bool[]? mask)
    {
        var bones = track.Bones;
        for (int i = 0; i < bones.Length; i++)
        {
            int place = places[i];
            if (place < 0 || mask != null && !mask[place]) continue;
            ref var bone = ref pose[place];
            var motion = bones[i];
            if (motion.Turns.Length > 0)
            {
                var turn = At(motion.Turns, phase);
                bone.Turn = weight >= 1 ? turn : Mix(bone.Turn, turn, weight);
            }
            if (motion.Moves.Length > 0) bone.Move = Vector3.Lerp(bone.Move, At(motion.Moves, phase), weight);
            if (motion.Sizes.Length > 0) bone.Size = Vector3.Lerp(bone.Size, At(motion.Sizes, phase), weight);
        }
    }

    public void ClearSums() => sums.AsSpan(0, count).Clear();

    /// One of several clips; the shares of a layer make 1.
    public void Gather(AnimTrack track, int[] places, float phase, float share, bool[]? mask)
    {
        var bones = track.Bones;
        for (int i = 0; i < bones.Length; i++)
        {
            int place = places[i];
            if (place < 0 || mask != null && !mask[place]) continue;
            ref var sum = ref sums[place];
            var motion = bones[i];
            if (motion.Turns.Length > 0)
            {
                AddTurn(ref sum, Unsafe.BitCast<Quaternion, Vector4>(At(motion.Turns, phase)), share);
            }
            if (motion.Moves.Length > 0)
            {
                sum.Move += At(motion.Moves, phase) * share;
                sum.Moves += share;
            }
            if (motion.Sizes.Length > 0)
            {
                sum.Size += At(motion.Sizes, phase) * share;
                sum.Sizes += share;
            }
        }
    }

    /// A pose that was kept from before.
    public void Gather(ReadOnlySpan<Sum> kept, float share)
    {
        for (int i = 0; i < kept.Length && i < count; i++)
        {
            ref var sum = ref sums[i];
            ref readonly var other = ref kept[i];
            if (other.Turns > 0) AddTurn(ref sum, other.Turn / other.Turns, other.Turns * share);
            sum.Move += other.Move * share;
            sum.Size += other.Size * share;
            sum.Moves += other.Moves * share;
            sum.Sizes += other.Sizes * share;
        }
    }

    static void AddTurn(ref Sum sum, Vector4 turn, float share)
    {
        // The same turn has two signs; both would cancel each other out.
        sum.Turn += Vector4.Dot(sum.Turn, turn) < 0 ? turn * -share : turn * share;
        sum.Turns += share;
    }

    /// What was gathered over all that is there.
    public void LaySums(float weight)
    {
        for (int i = 0; i < count; i++)
        {
            ref readonly var sum = ref sums[i];
            ref var bone = ref pose[i];
            if (sum.Turns > 0) bone.Turn = Mix(bone.Turn, Quaternion.Normalize(Unsafe.BitCast<Vector4, Quaternion>(sum.Turn)), weight * sum.Turns);
            if (sum.Moves > 0) bone.Move = Vector3.Lerp(bone.Move, sum.Move / sum.Moves, weight * sum.Moves);
            if (sum.Sizes > 0) bone.Size = Vector3.Lerp(bone.Size, sum.Size / sum.Sizes, weight * sum.Sizes);
        }
    }

    static Quaternion Mix(Quaternion a, Quaternion b, float weight)
    {
        Vector4 from = Unsafe.BitCast<Quaternion, Vector4>(a), to = Unsafe.BitCast<Quaternion, Vector4>(b);
        if (Vector4.Dot(from, to) < 0) to = -to;
        return Unsafe.BitCast<Vector4, Quaternion>(Vector4.Normalize(from + (to - from) * Math.Min(weight, 1)));
    }

    // Neighbouring turns have the same sign, so they can be mixed number by number.
    static Quaternion At(Quaternion[] turns, float phase)
    {
        if (turns.Length == 1) return turns[0];
        float at = phase * (turns.Length - 1);
        int i = Math.Min((int)at, turns.Length - 2);
        Vector4 a = Unsafe.BitCast<Quaternion, Vector4>(turns[i]), b = Unsafe.BitCast<Quaternion, Vector4>(turns[i + 1]);
        return Unsafe.BitCast<Vector4, Quaternion>(a + (b - a) * (at - i));
    }

    static Vector3 At(Vector3[] places, float phase)
    {
        if (places.Length == 1) return places[0];
        float at = phase * (places.Length - 1);
        int i = Math.Min((int)at, places.Length - 2);
        return places[i] + (places[i + 1] - places[i]) * (at - i);
    }
}
