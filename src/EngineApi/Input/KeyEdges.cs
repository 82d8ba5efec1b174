using System.Collections;

namespace EngineApi;

/// <summary>The keys that were pressed or released in one frame, or since the last physics step.</summary>
internal sealed class KeyEdges(int keyCount)
{
    private readonly BitArray _down = new(keyCount);
    private readonly BitArray _up = new(keyCount);

    public bool anyDown => _down.HasAnySet();

    public bool WasPressed(int key) => _down[key];

    public bool WasReleased(int key) => _up[key];

    public bool HasChanged(int key) => _down[key] || _up[key];

    public void Add(int key, bool down) => (down ? _down : _up)[key] = true;

    public void Clear()
    {
        _down.SetAll(false);
        _up.SetAll(false);
    }
}
