using Client.Core;
using Client.Data;
using Client.Presentation;
using EngineApi.UI;

namespace Client.Player;

/// <summary>One such bubble, which stays over its fighter's head. Where it covers the local player's fighter, it becomes transparent.</summary>
[RequireComponent(typeof(CanvasGroup))]
public sealed class EmojiPlayController : HeadCaption
{
    private const float AboveHead = 75;

    /// <summary>The same with a team's sign or a king's crown in between.</summary>
    private const float AboveSign = 110;

    private const float Pale = 0.15f;

    /// <summary>The part of the full opacity by which it changes per real second.</summary>
    private const float FadeSpeed = 5;

    public Image? Face;

    /// <summary>The tails of the bubble, which point at the fighter.</summary>
    public RectTransform[] Tails = [];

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
        // Restarts the bubble's animation.
        gameObject.SetActive(false);
        gameObject.SetActive(true);
        Face.GetComponentInParent<Animator>()?.Play(name);
    }

    protected override Kind Is => Kind.Words;

    protected override Transform? Head => _target;

    protected override void Update()
    {
        _left -= Time.deltaTime;
        if (_left < 0 || _target == null)
        {
            gameObject.SetActive(false);
        }
    }

    protected override Rect TakeUsualPlace()
    {
        var (bubble, screen) = ((RectTransform)transform, (RectTransform)transform.parent!);
        if (_target != null && Camera.main is { } view && RectTransformUtility.ScreenPointToLocalPointInRectangle(
            screen, view.WorldToScreenPoint(_target.drawnPosition + (view.transform.position - view.transform.drawnPosition)),
            Utils.GetUICamera(transform), out var place))
        {
            place.y += MatchSetup.CurrentMode.HasTeams || _wearer.Alive() is { king_type: not KingType.None0 } ? AboveSign : AboveHead;
            bubble.anchoredPosition = place;
        }
        return SideView.Behind(bubble, bubble.rect);
    }

    protected override void Move(Vector2 way)
    {
        var bubble = (RectTransform)transform;
        bubble.anchoredPosition += way * (bubble.rect.height / SideView.Behind(bubble, bubble.rect).height);
        foreach (var tail in Tails)
        {
            var at = tail.anchoredPosition;
            tail.anchoredPosition = at with { y = way.y < 0 ? Math.Abs(at.y) : -Math.Abs(at.y) };
        }
        var group = GetComponent<CanvasGroup>()!;
        group.alpha = Mathf.MoveTowards(group.alpha, HidesOwnFighter() ? Pale : 1, FadeSpeed * Time.unscaledDeltaTime);
    }

    private bool HidesOwnFighter() =>
        PlayerRootScript.self is { info.isNotAlive: false } own && own.info != _wearer && Face != null
        && SideView.Behind(Face.rectTransform, Face.rectTransform.rect).Overlaps(BodyBelow(own.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.transform));
}
