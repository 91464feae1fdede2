using Magpie.Core;

namespace Magpie.Run;

/// Not built yet: a pad from which a helicopter takes the bird home. Until then nobody takes off.
public sealed class ExtractionZoneBehaviour : Component
{
    public static event SimpleCallback? OnExtractionCompleted { add { } remove { } }
}
