/*
 * Adds an on/off switch to Component: a changed value calls RefreshActivation, which compares
 * shouldBeActive with the last state and runs a hook only if they differ.
 */
namespace EngineApi;

/// <summary>A component that can be disabled without its object.</summary>
public class Behaviour : Component
{
    private bool _enabled = true;

    public bool enabled
    {
        get => _enabled;
        set
        {
            if (_enabled != value)
            {
                _enabled = value;
                RefreshActivation();
            }
        }
    }

    public bool isActiveAndEnabled => !isDestroyed && _enabled && gameObject.activeInHierarchy;

    internal override bool shouldBeActive => _enabled && gameObject.activeInHierarchy;
}
