using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Data;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>
/// The loading screen. It appears by itself while loading tasks run, and shows their progress; async tasks run in the background without it. Each task is
/// called until it returns false.
/// </summary>
public sealed class UIPanelLoading : UILuaPanel
{
    private readonly Queue<LoadingTask> _tasks = [];
    private readonly Queue<BoolFuncVoid> _asyncTasks = [];
    private BoolFuncVoid? _currentTask;
    private BoolFuncVoid? _currentAsyncTask;
    private bool _isShownByTasks = true;
    private bool _isShownByCaller;
    private int _batchSize;

    private readonly record struct LoadingTask(BoolFuncVoid Call, string Description, string Format);

    public Image? img_process { get; set; }

    public Text? txt_info { get; set; }

    /// <summary>Its visible part.</summary>
    public GameObject? panel { get; set; }

    /// <param name="format">The line below the bar: {0} is the percentage, {1} the task's <paramref name="description"/>.</param>
    public void AddLoadingTask(VoidFuncVoid? cb, string? description = "", string? format = "") => AddLoadingTaskAsync(Once(cb), description, format);

    /// <summary>Also adds a loading task, but one that may take several calls.</summary>
    public void AddLoadingTaskAsync(BoolFuncVoid? cb, string? description = "", string? format = "")
    {
        if (cb is not null)
        {
            _tasks.Enqueue(new LoadingTask(cb, description ?? "", format ?? ""));
            _batchSize = _tasks.Count;
        }
    }

    /// <summary>The running task continues.</summary>
    public void ClearAllTask() => _tasks.Clear();

    public void AddAsyncTask(VoidFuncVoid? cb) => AddAsyncTaskBool(Once(cb));

    public void AddAsyncTaskBool(BoolFuncVoid? cb)
    {
        if (cb is not null)
        {
            _asyncTasks.Enqueue(cb);
        }
    }

    /// <summary>Clears this screen's own queue, instead of the one that <see cref="UILuaBase.ClearAllAsyncTask"/> clears.</summary>
    public new void ClearAllAsyncTask() => _asyncTasks.Clear();

    /// <summary>Shows or hides the screen. Loading tasks don't hide a screen that was shown by this method.</summary>
    public void SetVisible(bool visible)
    {
        _isShownByCaller = visible;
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

    /// <summary>Loads a scene.</summary>
    public void LoadLevelAsync(string name) => StartCoroutine(WaitFor(SceneMgr.LoadLevelAsync(name)));

    public override void OnAwake()
    {
        Show(false);
        _isShownByTasks = false;
    }

    /// <summary>Advances the loading tasks and the async tasks. Scripts may call it a second time in a frame.</summary>
    [LuaName("Update")]
    public void AdvanceTasks()
    {
        AdvanceLoading();
        AdvanceBackground();
    }

    protected override void Update() => AdvanceTasks();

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
        if (_currentTask is { } current)
        {
            if (!current())
            {
                _currentTask = null;
            }
            return;
        }
        if (_tasks.Count == 0)
        {
            if (_isShownByTasks && !_isShownByCaller)
            {
                (_isShownByTasks, _batchSize) = (false, 0);
                Show(false);
            }
            return;
        }
        var progress = Progress();
        var task = _tasks.Dequeue();
        SetInfo(progress, string.Format(CultureInfo.InvariantCulture, task.Format, (int)(progress * 100), task.Description));
        if (!_isShownByTasks && !_isShownByCaller)
        {
            _isShownByTasks = true;
            Show(true);
        }
        if (task.Call())
        {
            _currentTask = task.Call;
        }
    }

    private float Progress()
    {
        if (_batchSize != _tasks.Count && _batchSize != 0)
        {
            return (float)(_batchSize - _tasks.Count) / _batchSize;
        }
        // At the first task of a batch, a bar that the previous batch has left more than a fifth full is shown as full.
        var shown = img_process == null ? 0 : img_process.fillAmount;
        return _batchSize == 0 ? 0 : shown > 0.2f ? 1 : shown;
    }

    private void AdvanceBackground()
    {
        if (_currentAsyncTask is null)
        {
            if (!_asyncTasks.TryDequeue(out var next) || !next())
            {
                return;
            }
            _currentAsyncTask = next;
        }
        if (!_currentAsyncTask())
        {
            _currentAsyncTask = null;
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
