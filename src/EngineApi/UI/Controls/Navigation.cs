namespace EngineApi.UI;

/// <summary>The controls that the arrow keys lead to from a control.</summary>
[Serializable]
public struct Navigation
{
    [Flags]
    public enum Mode
    {
        None = 0,
        Horizontal = 1,
        Vertical = 2,

        /// <summary>To the nearest control in the key's direction.</summary>
        Automatic = 3,

        /// <summary>To the four controls that are set below. A mode that is combined with this one applies where no control is set.</summary>
        Explicit = 4,
    }

    public Mode mode { get; set; }

    public Selectable? selectOnUp { get; set; }

    public Selectable? selectOnDown { get; set; }

    public Selectable? selectOnLeft { get; set; }

    public Selectable? selectOnRight { get; set; }

    public static Navigation defaultNavigation => new() { mode = Mode.Automatic };
}
