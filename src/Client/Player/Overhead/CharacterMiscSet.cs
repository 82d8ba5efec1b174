using System.Collections;
using Client.Core;
using Client.Multiplayer;
using Client.Presentation;

namespace Client.Player;

/// <summary>Shows the crown and the name above a character in a match, and a triangle that marks the local player's fighter.</summary>
public sealed class CharacterMiscSet : ScriptBehaviour
{
    /// <summary>0 for the triangle, 1 for the names of all fighters, anything else for neither.</summary>
    public const string NameModeKey = "NameMode";
    private const int TriangleMode = 0;
    internal const int NamesMode = 1;

    private const float OffsetAboveCrown = 0.5f;
    private const float OffsetAboveTeamSign = 1;
    private const float IntroductionSeconds = 2;

    /// <summary>The crown.</summary>
    public GameObject? HeadKing;
    public HeadIcon? HeadName;
    /// <summary>The sign that distinguishes friends from enemies.</summary>
    public GameObject? HeadTeam;
    public GameObject? HeadTriangle;

    /// <summary>The triangle for modes without teams, in the fighter's own color.</summary>
    public GameObject? HeadTriangleBlue;
    /// <summary>The triangle for teams.</summary>
    public GameObject? HeadTriangleGreen;

    private PlayerRootScript _fighter = null!;
    private bool _isBeingIntroduced;
    private float _offset = SkinPartHead.DefaultOffset;

    /// <summary>Whether the name is shown whatever the player has chosen: while <see cref="ShowHead"/> runs, and while players wait together.</summary>
    private bool MustShowName => _isBeingIntroduced || IMatch.Live is { IsInRoomLobby: true };

    /// <summary>Hides everything but the crown, so that nothing covers a winner who is cheered.</summary>
    [NotCloned]
    public bool ShowsOnlyCrown
    {
        get;
        set
        {
            if (field == value)
            {
                return;
            }
            field = value;
            RefreshMiscSetting();
            HeadTeam.Alive()?.SetActive(!value);
            if (value)
            {
                GetComponentInChildren<HeadWord>(true)?.HideWords();
                EmojiPlay.ins?.HideEmojiPlay(_fighter.info.id_in_room);
            }
        }
    }

    private static int Mode => Preferences.GetInt(NameModeKey);

    /// <summary>Shows or hides the name and the triangle, as the player has chosen.</summary>
    public void RefreshMiscSetting()
    {
        SetTriangle();
        // In a team, the signs of other players are below their names.
        var hasSign = _fighter.teamHolder is not null && !_fighter.IsLocalPlayer;
        Follow(HeadName.Alive()?.gameObject, _offset + (hasSign ? OffsetAboveTeamSign : OffsetAboveCrown));
        HeadName.Alive()?.Show(!ShowsOnlyCrown && IMatch.Live is not null && (MustShowName || Mode == NamesMode));
    }

    /// <summary>Updates triangle and colors. Only the local player's living fighter can have a triangle, and only if the player has chosen it.</summary>
    public void SetTriangle()
    {
        HeadTriangle.Alive()?.SetActive(!ShowsOnlyCrown && IMatch.Live is not null && !MustShowName && Mode == TriangleMode
            && _fighter.IsLocalPlayer && !_fighter.info.isNotAlive);
        SetColor(_fighter.info.myColor);
        var isInTeam = _fighter.teamHolder is not null;
        HeadTriangleBlue.Alive()?.SetActive(!isInTeam);
        HeadTriangleGreen.Alive()?.SetActive(isInTeam);
    }

    /// <summary>Colors the name, and the triangle for modes without teams: players find their fighter by its color.</summary>
    internal void SetColor(Color color)
    {
        HeadName.Alive()?.SetColor(color);
        HeadTriangleBlue.Alive()?.GetComponent<LitRenderer>()?.color = color;
    }

    /// <summary>Moves everything up for a head that is higher than usual.</summary>
    public void SetOffset(float off)
    {
        _offset = off;
        Follow(HeadKing, off - SkinPartHead.DefaultOffset);
        Follow(HeadTeam, off + OffsetAboveCrown);
        Follow(HeadTriangle, off + OffsetAboveCrown);
        RefreshMiscSetting();
    }

    /// <summary>A coroutine that shows the name for a moment, whatever the player has chosen.</summary>
    public IEnumerator ShowHead()
    {
        _isBeingIntroduced = true;
        RefreshMiscSetting();
        yield return new WaitForSeconds(IntroductionSeconds);
        _isBeingIntroduced = false;
        RefreshMiscSetting();
    }

    protected override void Awake() => _fighter = GetComponentInParent<PlayerRootScript>(true)!;

    protected override void Start() => SetOffset(SkinPartHead.DefaultOffset);

    private void Follow(GameObject? label, float height)
    {
        if (label != null)
        {
            var follower = label.FetchComponent<FollowHead>();
            (follower.target, follower.offsetY) = (_fighter.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.transform, height);
        }
    }
}
