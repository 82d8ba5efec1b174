using Client.Core;

namespace Client.Ui;

/// <summary>Calls functions in every frame; those added meanwhile wait for the next frame.</summary>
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
