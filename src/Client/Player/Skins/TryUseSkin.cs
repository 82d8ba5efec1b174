using Client.Core;

namespace Client.Player;

/// <summary>The headgear that a scene lends to players who have chosen neither a head nor headgear.</summary>
public sealed class TryUseSkin : SceneSingleton<TryUseSkin>
{
    public int SkinId;
}
