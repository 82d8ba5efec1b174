using Client.Core;

namespace Client.Ui;

/// <summary>Calls one function in every frame.</summary>
public sealed class FrameUpdaterOne : ScriptBehaviour
{
    private VoidFuncVoid? _cb;

    public void SetCallback(VoidFuncVoid? cb) => this._cb = cb;

    protected override void Update() => _cb?.Invoke();
}

/// <summary>Calls functions in every frame; what is added meanwhile waits for the next one.</summary>
[Spare]
public sealed class FrameUpdater : ScriptBehaviour
{
    private readonly List<VoidFuncVoid?> _callbacks = [];

    public void Add(VoidFuncVoid? cb) => _callbacks.Add(cb);

    protected override void Update()
    {
        for (var (i, count) = (0, _callbacks.Count); i < count; i++)
        {
            _callbacks[i]?.Invoke();
        }
    }
}
