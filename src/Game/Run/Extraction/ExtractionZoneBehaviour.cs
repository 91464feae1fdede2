using Magpie.Core;

namespace Magpie.Run;

public enum ExtractionPointId { North = 0, Centre = 1, South = 2 }

/// Not built yet: a pad from which a helicopter takes the bird home. Until then nobody takes off.
public sealed class ExtractionZoneBehaviour : Component
{
    public string displayName { get; init; } = "Point A";
    public ExtractionPointId pointId { get; init; } = ExtractionPointId.Centre;
    /// In seconds on the run's clock.
    public float openAtRemainingTime { get; init; } = 60;
    /// For good, unless it is above 0.
    public float durationOpen { get; init; } = -1;
    public float extractionDuration { get; init; } = 5;
    public Sprite? iconSprite { get; init; }
    public string indicatorLabel { get; init; } = "A";

    public static event SimpleCallback? OnOpen { add { } remove { } }
    public static event SimpleCallback? OnClose { add { } remove { } }
    public static event SimpleCallback? OnExtractionStarted { add { } remove { } }
    /// Left or beaten before the end.
    public static event SimpleCallback? OnExtractionCanceled { add { } remove { } }
    public static event SimpleCallback? OnExtractionCompleted { add { } remove { } }

    public bool IsOpen => false;
    public bool IsExtracting => false;
    public bool IsExtracted => false;
    public bool PlayerInZone => false;
    /// Another zone serves in this run.
    public bool IsLandmarkOnly => false;
    public ExtractionPointId PointId => pointId;
    public float OpenAtRemainingTime => openAtRemainingTime;
    public Sprite? IconSprite => iconSprite;
    public string IndicatorLabel => indicatorLabel;

    public void Init() { }
    public void OpenEarly() { }
    public void ShowAsLandmark() { }
}
