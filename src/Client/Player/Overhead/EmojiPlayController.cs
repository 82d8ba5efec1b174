using Client.Core;
using Client.Data;
using Client.Presentation;
using EngineApi.UI;

namespace Client.Player;

/// <summary>An emote in a bubble that stays over its fighter's head. Where it covers the local player's fighter, it becomes transparent.</summary>
[RequireComponent(typeof(CanvasGroup))]
public sealed class EmojiPlayController : HeadCaption
{
    private const float HeadOffset = 75;

    /// <summary>Replaces <see cref="HeadOffset"/> when there is a team's sign or a crown above the head.</summary>
    private const float TeamSignOffset = 110;

    private const float FadedOpacity = 0.15f;

    /// <summary>The change of opacity per real second.</summary>
    private const float FadeSpeed = 5;

    public Image? Face;

    /// <summary>The tails of the bubble, which point at the fighter.</summary>
    public RectTransform[] Tails = [];

    private Transform? _target;
    private PlayerInfo? _speaker;
    private float _remainingSeconds;

    /// <summary>Shows an emote over this head.</summary>
    public void SetTarget(Transform head, string name, float seconds)
    {
        var file = $"UI/Emotes/{name}.png";
        if (Face == null || !name.All(char.IsAsciiDigit) || !ContentFiles.Exists(file))
        {
            return;
        }
        Face.sprite = Assets.Load<Sprite>(file);
        (_target, _remainingSeconds, _speaker) = (head, seconds, head.GetComponentInParent<PlayerInfo>());
        // Restarts the bubble's animation.
        gameObject.SetActive(false);
        gameObject.SetActive(true);
        Face.GetComponentInParent<Animator>()?.Play(name);
    }

    protected override Kind CaptionKind => Kind.Speech;

    protected override Transform? Head => _target;

    protected override void Update()
    {
        _remainingSeconds -= Time.deltaTime;
        if (_remainingSeconds < 0 || _target == null)
        {
            gameObject.SetActive(false);
        }
    }

    protected override Rect GetPreferredArea()
    {
        var (bubble, screen) = ((RectTransform)transform, (RectTransform)transform.parent!);
        if (_target != null && Camera.main is { } view && RectTransformUtility.ScreenPointToLocalPointInRectangle(
            screen, view.WorldToScreenPoint(_target.drawnPosition + (view.transform.position - view.transform.drawnPosition)),
            Utils.GetUICamera(transform), out var position))
        {
            position.y += MatchSetup.CurrentMode.HasTeams || _speaker.Alive() is { king_type: not KingType.None0 } ? TeamSignOffset : HeadOffset;
            bubble.anchoredPosition = position;
        }
        return LevelAreas.GetCoveredArea(bubble, bubble.rect);
    }

    protected override void Move(Vector2 offset)
    {
        var bubble = (RectTransform)transform;
        bubble.anchoredPosition += offset * (bubble.rect.height / LevelAreas.GetCoveredArea(bubble, bubble.rect).height);
        foreach (var tail in Tails)
        {
            var position = tail.anchoredPosition;
            tail.anchoredPosition = position with { y = offset.y < 0 ? Math.Abs(position.y) : -Math.Abs(position.y) };
        }
        var group = GetComponent<CanvasGroup>()!;
        group.alpha = Mathf.MoveTowards(group.alpha, HidesOwnFighter() ? FadedOpacity : 1, FadeSpeed * Time.unscaledDeltaTime);
    }

    /// <summary>Whether this is another fighter's emote and covers the local player's fighter. <c>H</c> is the head.</summary>
    private bool HidesOwnFighter() =>
        PlayerRootScript.self is { info.isNotAlive: false } own && own.info != _speaker && Face != null
        && LevelAreas.GetCoveredArea(Face.rectTransform, Face.rectTransform.rect)
            .Overlaps(GetBodyArea(own.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.transform));
}
