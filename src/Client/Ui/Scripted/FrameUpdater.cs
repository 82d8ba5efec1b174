using Client.Core;

namespace Client.Ui;

/// <summary>Calls one function in every frame.</summary>
public sealed class FrameUpdaterOne : ScriptBehaviour
{
    private VoidFuncVoid? _cb;

    public void SetCallback(VoidFuncVoid? cb) => _cb = cb;

    protected override void Update() => _cb?.Invoke();
}
