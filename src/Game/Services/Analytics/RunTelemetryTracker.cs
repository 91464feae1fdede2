using Magpie.Items;

namespace Magpie.Services;

/// Writes a report of each run into the log, and keeps the run's events up to date.
public sealed class RunTelemetryTracker : Component
{
    public static RunTelemetryTracker? Instance { get; private set; }

    // Set by the scene.
    public bool logToJsonAlso { get; init; }

    readonly List<RunTelemetryData> _sessionHistory = [];
    double _runStartTime;
    bool _isTracking;

    protected override void OnCreate()
    {
        if (Instance.Exists() && Instance != this) Node.Destroy();
        else Instance = this;
    }

    protected override void OnFrame() => RunAnalytics.Tick();

    protected override void OnDestroy()
    {
        if (Instance == this) Instance = null;
    }

    /// The player is in control.
    public void StartRunSession() => (_runStartTime, _isTracking) = (Time.Now, true);

    /// Before the next run is counted. Without a result nothing was brought home.
    public RunTelemetryData RecordRun(RunResultType result, ExtractionResult? extraction)
    {
        float duration = _isTracking ? (float)(Time.Now - _runStartTime) : 0;
        _isTracking = false;
        var run = RunTelemetryData.Of(result, extraction, duration);
        Log.Info(run.ToFormattedLog());
        if (logToJsonAlso) Log.Info("[RUN JSON PAYLOAD]\n" + run.ToJson());
        _sessionHistory.Add(run);
        return run;
    }
}
