using Client.Core;

namespace Client.Player;

/// <summary>The object that a scene lends to players who carry nothing on their heads.</summary>
public sealed class TryUseSkin : SceneSingleton<TryUseSkin>
{
    public int SkinId;
}
