using Client.Core;

namespace Client.Player;

/// <summary>Shows emotes in bubbles over the fighters' heads, one for each seat.</summary>
public sealed class EmojiPlay : SceneSingleton<EmojiPlay>
{
    private const float Seconds = 3;

    /// <summary>The bubble that is copied for each seat.</summary>
    public EmojiPlayController? PlayFace;

    private readonly Dictionary<int, EmojiPlayController> _bubbles = [];

    /// <summary>Shows an emote for a moment, and replaces the previous one. An emote that doesn't exist shows nothing.</summary>
    public void ShowEmojiPlay(int IdInRoom, Transform head, string EmojiName)
    {
        if (PlayFace == null)
        {
            return;
        }
        if (!_bubbles.TryGetValue(IdInRoom, out var bubble))
        {
            _bubbles[IdInRoom] = bubble = Instantiate(PlayFace, PlayFace.transform.parent);
        }
        bubble.SetTarget(head, EmojiName, Seconds);
    }

    public void HideEmojiPlay(int IdInRoom) => _bubbles.GetValueOrDefault(IdInRoom)?.gameObject.SetActive(false);

    public void HideAllEmojiPlay()
    {
        foreach (var seat in _bubbles.Keys)
        {
            HideEmojiPlay(seat);
        }
    }
}
