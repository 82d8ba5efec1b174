using Client.Core;

namespace Client.Player;

/// <summary>What a scene lends to visitors who carry nothing on their heads.</summary>
public sealed class TryUseSkin : SceneSingleton<TryUseSkin>
{
    public int SkinId;
}
