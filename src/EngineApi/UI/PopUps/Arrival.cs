namespace EngineApi.UI;

/// <summary>What the player knows of a pop-up that gets the keyboard. It decides from when on their keys are meant for it, see <see cref="Attention"/>.</summary>
internal enum Arrival
{
    /// <summary>They have opened it just now, or have had it before them already.</summary>
    Known,

    /// <summary>They have gone where it opens, or wait for what they have chosen.</summary>
    Expected,

    /// <summary>It has opened by itself.</summary>
    Surprise,
}
