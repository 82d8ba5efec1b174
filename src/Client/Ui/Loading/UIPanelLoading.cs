using System.Collections;
using System.Globalization;
using Client.App;
using Client.Core;
using Client.Script;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>
/// The loading screen. Steps with a progress bar show and hide it by themselves; others run in the background. A step may want to be called
/// again in the next frame: it answers true until it is done.
/// </summary>
public sealed class UIPanelLoading : UILuaPanel
{
    private const int FewestCallsForOperation = 51;

    private readonly Queue<Step> _tasks = [];
    private readonly Queue<BoolFuncVoid> _async_task = [];
    private BoolFuncVoid? _current_task;
    private BoolFuncVoid? _current_async_task;
    private bool hasShow = true;
    private bool manual;
    private int num_will_load;

    private readonly record struct Step(BoolFuncVoid Call, string Brief, string Format);

    public Image? img_process { get; set; }

    public Text? txt_info { get; set; }

    /// <summary>What is seen of it.</summary>
    public GameObject? panel { get; set; }

    /// <param name="format">The line below the bar: {0} is the percentage, {1} the step's <paramref name="brief"/>.</param>
    public void AddLoadingTask(VoidFuncVoid? cb, string? brief = "", string? format = "") => AddLoadingTaskAsync(Once(cb), brief, format);

    public void AddLoadingTaskAsync(BoolFuncVoid? cb, string? brief = "", string? format = "")
    {
        if (cb is not null)
        {
            _tasks.Enqueue(new Step(cb, brief ?? "", format ?? ""));
            num_will_load = _tasks.Count;
        }
    }

    public void AddLoadingTaskAsyncOperation(AsyncOperation? operation, string? brief = "", string? format = "") =>
        AddLoadingTaskAsync(operation is null ? null : () => !operation.isDone, brief, format);

    /// <summary>What is running goes on.</summary>
    public void ClearAllTask() => _tasks.Clear();

    public void AddAsyncTask(VoidFuncVoid? cb) => AddAsyncTaskBool(Once(cb));

    public void AddLuaAsyncTask(LuaFunction? function) => AddAsyncTaskBool(function is null ? null : () =>
    {
        function.TryCall();
        return false;
    });

    public void AddAsyncTaskBool(BoolFuncVoid? cb)
    {
        if (cb is not null)
        {
            _async_task.Enqueue(cb);
        }
    }

    public void AddAsyncLoadTaskCoroutine(IEnumerator? task) => AddAsyncTask(task is null ? null : () => StartCoroutine(task));

    /// <summary>Gives the machine some frames of rest after the operation.</summary>
    public void AddAsyncLoadTaskAsyncOperation(AsyncOperation? operation)
    {
        var calls = 0;
        AddAsyncTaskBool(operation is null ? null : () => ++calls < FewestCallsForOperation || !operation.isDone);
    }

    /// <summary>Also hides <see cref="UILuaBase.ClearAllAsyncTask"/>: a loading screen has a queue of its own.</summary>
    public new void ClearAllAsyncTask() => _async_task.Clear();

    /// <summary>Shown so, it stays until it is hidden so.</summary>
    public void SetVisible(bool visible)
    {
        manual = visible;
        Show(visible);
    }

    public void SetInfo(float progress, string? text)
    {
        if (img_process != null)
        {
            img_process.fillAmount = progress;
        }
        if (txt_info != null)
        {
            txt_info.text = text ?? "";
        }
    }

    public void LoadLevelAsync(string name) => StartCoroutine(WaitFor(SceneMgr.LoadLevelAsync(name)));

    public override void OnAwake()
    {
        Show(false);
        hasShow = false;
    }

    /// <summary>Scripts may run an extra one.</summary>
    [LuaName("Update")]
    public void Advance()
    {
        AdvanceLoading();
        AdvanceBackground();
    }

    protected override void Update() => Advance();

    private static BoolFuncVoid? Once(VoidFuncVoid? cb) => cb is null ? null : () =>
    {
        cb();
        return false;
    };

    private static IEnumerator WaitFor(AsyncOperation operation)
    {
        yield return operation;
    }

    private void AdvanceLoading()
    {
        if (_current_task is { } current)
        {
            if (!current())
            {
                _current_task = null;
            }
            return;
        }
        if (_tasks.Count == 0)
        {
            if (hasShow && !manual)
            {
                (hasShow, num_will_load) = (false, 0);
                Show(false);
            }
            return;
        }
        var progress = Progress();
        var step = _tasks.Dequeue();
        SetInfo(progress, string.Format(CultureInfo.InvariantCulture, step.Format, (int)(progress * 100), step.Brief));
        if (!hasShow && !manual)
        {
            hasShow = true;
            Show(true);
        }
        if (step.Call())
        {
            _current_task = step.Call;
        }
    }

    private float Progress()
    {
        if (num_will_load != _tasks.Count && num_will_load != 0)
        {
            return (float)(num_will_load - _tasks.Count) / num_will_load;
        }
        // A full bar of the last batch stays full until the first step of this one is done.
        var shown = img_process == null ? 0 : img_process.fillAmount;
        return num_will_load == 0 ? 0 : shown > 0.2f ? 1 : shown;
    }

    private void AdvanceBackground()
    {
        if (_current_async_task is null)
        {
            if (!_async_task.TryDequeue(out var next) || !next())
            {
                return;
            }
            _current_async_task = next;
        }
        if (!_current_async_task())
        {
            _current_async_task = null;
        }
    }

    private void Show(bool visible)
    {
        if (panel != null)
        {
            panel.SetActive(visible);
        }
    }
}
