namespace Magpie.Core;

public delegate void LoadingCallback(float state, string message);

/// Leads from the first scene into the next one, behind the loading picture: first the tasks that services have left here, then the scene.
public static class GameLoading
{
    /// The loading picture is never a mere flash.
    const float MinimumLoadingTime = 2;
    const float Patience = 10;
    /// A scene that is ready and held back reports this much.
    const float Loaded = .9f;

    static readonly List<LoadingTask> loadingTasks = [];
    static SceneLoad? loadingOperation;
    static bool isReadyToHide, manualControlMode;
    static string loadingMessage = "";

    /// The loading picture still lies over everything.
    public static bool IsLoading { get; private set; }

    public static event LoadingCallback? OnLoading;
    public static event SimpleCallback? OnLoadingFinished;

    /// One that comes after the scene has begun to load is never run.
    public static void AddTask(LoadingTask task) => loadingTasks.Add(task);

    public static void SetLoadingMessage(string message)
    {
        loadingMessage = message;
        OnLoading?.Invoke(loadingOperation?.Progress ?? 0, message);
    }

    /// From now on the next scene says when it can be shown.
    public static void EnableManualControlMode() => manualControlMode = true;
    public static void MarkAsReadyToHide() => isReadyToHide = true;

    public static void LoadGameScene(SimpleCallback? onSceneLoaded = null)
    {
        SetLoadingMessage("Loading..");
        Tween.InvokeRoutine(LoadScene(onSceneLoaded));
    }

    /// Only the tasks.
    public static void SimpleLoad(SimpleCallback? onSceneLoaded = null)
    {
        Tween.InvokeRoutine(Load());

        IEnumerator<Wait> Load()
        {
            for (int task = 0; RunTasks(ref task);) yield return Wait.Frame;
            onSceneLoaded?.Invoke();
            OnLoadingFinished?.Invoke();
        }
    }

    static IEnumerator<Wait> LoadScene(SimpleCallback? onSceneLoaded)
    {
        (IsLoading, isReadyToHide) = (true, false);
        double minimumFinishTime = Time.RealNow + MinimumLoadingTime;
        for (int task = 0; RunTasks(ref task);) yield return Wait.Frame;

        int next = Scenes.IndexOf(Scenes.Current.Name) + 1;
        if (next != 1) Log.Error("[Loading]: First scene is missing!");
        loadingOperation = Scenes.Begin(next);
        while (!loadingOperation.Done || Time.RealNow < minimumFinishTime)
        {
            yield return Wait.Frame;
            OnLoading?.Invoke(1, loadingMessage);
            if (loadingOperation.Progress >= Loaded) loadingOperation.Allow();
        }

        if (manualControlMode)
        {
            Tween.DelayedCall(Patience, static () =>
            {
                if (!isReadyToHide) Log.Error("[Loading]: Seems like you forget to call MarkAsReadyToHide method to finish the loading process.");
            });
            while (!isReadyToHide) yield return Wait.Frame;
        }
        OnLoading?.Invoke(1, "Done");
        yield return Wait.Frame;
        IsLoading = false;
        onSceneLoaded?.Invoke();
        OnLoadingFinished?.Invoke();
    }

    /// One step for each frame: false when all are finished. The list may grow meanwhile.
    static bool RunTasks(ref int index)
    {
        if (index >= loadingTasks.Count) return false;
        var task = loadingTasks[index];
        if (!task.IsActive) task.Activate();
        if (task.IsFinished) index++;
        return true;
    }
}

/// Something that must be done before the next scene comes. However it ends, the loading goes on.
public abstract class LoadingTask
{
    public enum CompleteStatus { Skipped = 0, Completed = 1, Failed = 2 }

    public bool IsActive { get; private set; }
    public bool IsFinished { get; private set; }
    public CompleteStatus Status { get; private set; }
    public event Action<CompleteStatus>? OnTaskCompleted;

    /// The work. It must end with CompleteTask, now or later.
    protected abstract void OnTaskActivated();

    public void Activate()
    {
        IsActive = true;
        try
        {
            OnTaskActivated();
        }
        catch (Exception error)
        {
            Log.Error($"[Loading]: {GetType().Name} has failed: {error}");
            CompleteTask(CompleteStatus.Failed);
        }
    }

    /// The first time counts.
    public void CompleteTask(CompleteStatus status)
    {
        if (IsFinished) return;
        Status = status;
        IsFinished = true;
        OnTaskCompleted?.Invoke(status);
    }
}
