using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Keeps at most one of its toggles on.</summary>
public class ToggleGroup : UIBehaviour
{
    private readonly List<Toggle> _toggles = [];

    /// <summary>Whether all may be off; otherwise the one that is on can't be switched off.</summary>
    public bool allowSwitchOff { get; set; }

    /// <summary>Switches the other toggles off.</summary>
    public void NotifyToggleOn(Toggle? toggle)
    {
        if (toggle is null || !_toggles.Contains(toggle))
        {
            throw new ArgumentException($"Toggle {toggle?.name ?? "null"} doesn't belong to the group {name}.", nameof(toggle));
        }
        foreach (var other in _toggles.ToArray())
        {
            if (!ReferenceEquals(other, toggle))
            {
                other.isOn = false;
            }
        }
    }

    public void UnregisterToggle(Toggle? toggle) => _toggles.Remove(toggle!);

    public void RegisterToggle(Toggle? toggle)
    {
        if (toggle is not null && !_toggles.Contains(toggle))
        {
            _toggles.Add(toggle);
        }
    }

    public bool AnyTogglesOn() => _toggles.Exists(static toggle => toggle.isOn);

    /// <summary>The toggles that are on.</summary>
    public List<Toggle> ActiveToggles() => _toggles.FindAll(static toggle => toggle.isOn);

    public void SetAllTogglesOff()
    {
        var requiresSelection = !allowSwitchOff;
        allowSwitchOff = true;
        foreach (var toggle in _toggles.ToArray())
        {
            toggle.isOn = false;
        }
        allowSwitchOff = !requiresSelection;
    }

    // If one toggle must be on and none is, the first one is switched on at the start.
    protected override void Start()
    {
        if (!allowSwitchOff && !AnyTogglesOn() && _toggles.Count > 0)
        {
            _toggles[0].isOn = true;
        }
    }
}
