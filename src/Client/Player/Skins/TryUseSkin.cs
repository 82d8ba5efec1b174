using Client.Core;

namespace Client.Player;

/// <summary>The skin that a scene lends to the player if they wear nothing on their head.</summary>
public sealed class TryUseSkin : SceneSingleton<TryUseSkin>
{
    public int SkinId;
}
