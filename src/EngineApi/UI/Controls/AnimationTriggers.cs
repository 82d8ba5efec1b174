/*
 * Holds one trigger name per control state, each with a preset that can be replaced through its
 * property.
 */
namespace EngineApi.UI;

/// <summary>The animator triggers for a control's states.</summary>
[Serializable]
public sealed class AnimationTriggers
{
    public string normalTrigger { get; set; } = "Normal";

    public string highlightedTrigger { get; set; } = "Highlighted";

    public string pressedTrigger { get; set; } = "Pressed";

    public string disabledTrigger { get; set; } = "Disabled";
}
