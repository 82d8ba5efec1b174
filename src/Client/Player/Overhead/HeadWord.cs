using Client.Core;
using Client.Data;
using Client.Presentation;

namespace Client.Player;

/// <summary>Shows a phrase, an emote or a number above a character's head for a moment.</summary>
public sealed class HeadWord : WorldHeadCaption
{
    /// <summary>Smaller numbers are emotes.</summary>
    private const int FirstPhraseId = 1_000_000;
    private const float Seconds = 3;
    private const float NumberSeconds = 1;
    private const float Height = 1.93f;
    private const float HeightAboveTeamSign = 2.93f;

    public TextMesh? myTextWord;

    private float _remainingSeconds;
    private bool _isSpeaking;

    protected override Kind CaptionKind => Kind.Speech;

    protected override TextMesh? Text => myTextWord;

    /// <summary>Shows an emote or one of the phrases that the scripts know, and replaces the previous one.</summary>
    /// <param name="soul">The soul of a dead fighter: what they say appears above it.</param>
    public void ShowWords(string id, Transform? soul = null)
    {
        var fighter = GetComponentInParent<PlayerRootScript>(true)!;
        var head = soul ?? fighter.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.transform;
        HideWords();
        EmojiPlay.ins?.HideEmojiPlay(fighter.info.id_in_room);
        // Nothing but the crown is shown above a winner who is cheered.
        if (fighter.MiscSet.Alive() is { ShowsOnlyCrown: true })
        {
            return;
        }
        if (!int.TryParse(id, out var number) || number < FirstPhraseId)
        {
            EmojiPlay.ins?.ShowEmojiPlay(fighter.info.id_in_room, head, id);
            return;
        }
        var phrase = Language.Translate(StaticData.HeadWord.GetValueOrDefault(id, ""));
        Show(phrase, head, Math.Max(Seconds, ReadingTime.Of(phrase)));
        _isSpeaking = true;
    }

    /// <summary>Shows a number that otherwise only an on-screen button shows, such as the shots left. It doesn't replace a phrase.</summary>
    public void ShowNumber(string symbol, int number)
    {
        var fighter = GetComponentInParent<PlayerRootScript>(true)!;
        if (fighter.MiscSet.Alive() is not { ShowsOnlyCrown: true } && !_isSpeaking)
        {
            Show($"{symbol} {number}", fighter.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.transform, NumberSeconds);
        }
    }

    public void HideWords()
    {
        _isSpeaking = false;
        gameObject.SetActive(false);
    }

    protected override void Update()
    {
        _remainingSeconds -= Time.deltaTime;
        // A soul disappears as soon as its fighter is revived.
        if (_remainingSeconds < 0 || Head == null)
        {
            HideWords();
        }
    }

    private void Show(string text, Transform head, float seconds)
    {
        gameObject.SetActive(true);
        _remainingSeconds = seconds;
        var follower = GetComponent<FollowHead>()!;
        (follower.target, follower.offsetY) = (head, MatchSetup.CurrentMode.HasTeams ? HeightAboveTeamSign : Height);
        if (myTextWord != null)
        {
            myTextWord.text = text;
        }
    }
}
