/*
 * Shows the colour, name, points and crown of one player. ScoreBoard calls Show right after
 * creating the badge; from then on Update reads the same PlayerInfo each frame, so nobody has to
 * report changes.
 */
using System.Globalization;
using Client.Player;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>One player of the <see cref="ScoreBoard"/>. Who is out of the level is pale.</summary>
public sealed class ScoreBadge : ScriptBehaviour
{
    private const float Pale = 0.45f;
    private const float PopTime = 0.3f;

    private PlayerInfo? _who;
    private int _score;

    public Image face = null!;
    public Text points = null!;
    public Text crown = null!;
    public Text playerName = null!;

    public void Show(PlayerRootScript who)
    {
        _who = who.info;
        face.color = _who.myColor;
        playerName.text = _who.characterName;
        playerName.color = PlayerRootScript.IsSelf(who) ? UIRankColors.Self : UIRankColors.Other;
    }

    protected override void Update()
    {
        if (_who == null)
        {
            return;
        }
        GetComponent<CanvasGroup>()!.alpha = _who.isNotAlive ? Pale : 1;
        crown.enabled = _who.king_ids_num > 0;
        if (_who.score != _score)
        {
            // Remembered so that text and animation start only on a change. It begins at 0, so a
            // player without points keeps the template's text.
            _score = _who.score;
            points.text = _score.ToString(CultureInfo.InvariantCulture);
            points.transform.localScale = Vector3.one * 1.7f;
            // The number jumps to 1.7 times its size and shrinks back in 0.3 seconds, in unscaled
            // time and so even while the game's time stands still.
            points.transform.ScaleTo(Vector3.one, PopTime).SetEase(Ease.OutBack).SetUnscaled();
        }
    }
}
