using Client.Core;

namespace Client.Ui;

/// <summary>Calls one function in every frame.</summary>
public sealed class FrameUpdaterOne : ScriptBehaviour
{
    private VoidFuncVoid? _callback;

    public void SetCallback(VoidFuncVoid? cb) => _callback = cb;

    protected override void Update() => _callback?.Invoke();
}
