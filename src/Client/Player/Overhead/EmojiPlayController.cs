using Client.Core;
using Client.Data;
using EngineApi.UI;

namespace Client.Player;

/// <summary>One such face, which stays over the head of its fighter.</summary>
public sealed class EmojiPlayController : ScriptBehaviour
{
    private const float AboveHead = 75;

    /// <summary>In teams there is a sign between the two, on a king a crown.</summary>
    private const float AboveSign = 110;

    public Image? Face;

    private Transform? _target;
    private PlayerInfo? _wearer;
    private float _left;

    public void SetTarget(Transform head, string name, float seconds)
    {
        var picture = $"UI/Emotes/{name}.png";
        if (Face == null || !name.All(char.IsAsciiDigit) || !ContentFiles.Exists(picture))
        {
            return;
        }
        Face.sprite = Assets.Load<Sprite>(picture);
        (_target, _left, _wearer) = (head, seconds, head.GetComponentInParent<PlayerInfo>());
        // It pops up anew.
        gameObject.SetActive(false);
        gameObject.SetActive(true);
        Follow();
        Face.GetComponentInParent<Animator>()?.Play(name);
    }

    protected override void LateUpdate()
    {
        _left -= Time.deltaTime;
        if (_left < 0 || _target == null)
        {
            gameObject.SetActive(false);
            return;
        }
        Follow();
    }

    private void Follow()
    {
        var (bubble, screen) = ((RectTransform)transform, (RectTransform)transform.parent!);
        if (Camera.main is { } view && RectTransformUtility.ScreenPointToLocalPointInRectangle(
            screen, view.WorldToScreenPoint(_target!.position), Utils.GetUICamera(transform), out var place))
        {
            place.y += MatchTicket.Played.HasTeams || _wearer.Alive() is { king_type: not KingType.None0 } ? AboveSign : AboveHead;
            // Whoever has fallen out of the picture has something to say too.
            var most = (screen.rect.size - bubble.rect.size) / 2;
            bubble.anchoredPosition = new Vector2(Math.Clamp(place.x, -most.x, most.x), Math.Clamp(place.y, -most.y, most.y));
        }
    }
}
