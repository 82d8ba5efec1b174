namespace EngineApi.UI;

/// <summary>To which controls the arrow keys lead from a control.</summary>
[Serializable]
public struct Navigation
{
    [Flags]
    public enum Mode
    {
        None = 0,
        Horizontal = 1,
        Vertical = 2,

        /// <summary>To the nearest control in that direction.</summary>
        Automatic = 3,

        /// <summary>To the four controls that are named here. Combined with another mode, that one applies where none is named.</summary>
        Explicit = 4,
    }

    public Mode mode { get; set; }

    public Selectable? selectOnUp { get; set; }

    public Selectable? selectOnDown { get; set; }

    public Selectable? selectOnLeft { get; set; }

    public Selectable? selectOnRight { get; set; }

    public static Navigation defaultNavigation => new() { mode = Mode.Automatic };
}
