using Magpie.Items;

namespace Magpie.Services;

public enum RunResultType { Success = 0, Fail = 1 }

/// Not built yet: writes down how each run went.
public sealed class RunTelemetryTracker : Component
{
    public static RunTelemetryTracker? Instance => null;
    public void StartRunSession() { }
    public void RecordRun(RunResultType result, ExtractionResult? extraction) { }
}
