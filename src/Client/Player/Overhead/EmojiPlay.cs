using Client.Core;

namespace Client.Player;

/// <summary>Faces in bubbles over the fighters' heads, one for each seat.</summary>
public sealed class EmojiPlay : SceneSingleton<EmojiPlay>
{
    private const float Seconds = 3;

    /// <summary>What every seat gets a copy of.</summary>
    public EmojiPlayController? PlayFace;

    private readonly Dictionary<int, EmojiPlayController> _faces = [];

    /// <summary>Shows a face for a moment in place of the one before. Faces that there aren't show nothing.</summary>
    public void ShowEmojiPlay(int IdInRoom, Transform head, string EmojiName)
    {
        if (PlayFace == null)
        {
            return;
        }
        if (!_faces.TryGetValue(IdInRoom, out var face))
        {
            _faces[IdInRoom] = face = Instantiate(PlayFace, PlayFace.transform.parent);
        }
        face.SetTarget(head, EmojiName, Seconds);
    }

    public void HideEmojiPlay(int IdInRoom) => _faces.GetValueOrDefault(IdInRoom)?.gameObject.SetActive(false);

    public void HideAllEmojiPlay()
    {
        foreach (var seat in _faces.Keys)
        {
            HideEmojiPlay(seat);
        }
    }
}
