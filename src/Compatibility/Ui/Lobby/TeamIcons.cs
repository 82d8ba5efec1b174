/*
 * Lets the player choose a team icon, keeps its number in the preferences and shows it. A click on
 * a btn_IconSetting repaints the buttons under the same parent with the two sprites from
 * ColorSelect, stores the button's number and calls LoginTeamIcon.SyncTeam. That method reads the
 * number back from the preferences, so it has to be stored first.
 */
using Client.Core;
using Client.Data;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>The images for the chosen icon button and for all others.</summary>
public sealed class ColorSelect : SceneSingleton<ColorSelect>
{
    public Image? activeImg { get; set; }

    public Image? negativeImg { get; set; }

    public Sprite? getActiveImg() => activeImg == null ? null : activeImg.sprite;

    public Sprite? getNegativeImg() => negativeImg == null ? null : negativeImg.sprite;
}

/// <summary>A button with which a player chooses the team's icon.</summary>
public sealed class btn_IconSetting : ScriptBehaviour
{
    private btn_IconSetting[] _iconSettings = [];

    /// <summary>The icon that this button stands for, counted from 1.</summary>
    public int selectIcon { get; set; }

    public void OnClick()
    {
        Repaint();
        Preferences.SetInt(LoginTeamIcon.Key, selectIcon);
        LoginTeamIcon.ins?.SyncTeam();
    }

    protected override void Awake() => _iconSettings = transform.parent?.GetComponentsInChildren<btn_IconSetting>() ?? [];

    protected override void OnEnable() => ShowStoredIcon();

    /// <summary>
    /// Repeats the work of OnEnable, because Repaint does nothing while ColorSelect.ins is still
    /// null.
    /// </summary>
    protected override void Start() => ShowStoredIcon();

    private void ShowStoredIcon()
    {
        // Only the button whose number is stored goes on, and it repaints the whole group.
        if (Preferences.GetInt(LoginTeamIcon.Key) == selectIcon)
        {
            Repaint();
        }
    }

    private void Repaint()
    {
        if (ColorSelect.ins is not { } images)
        {
            return;
        }
        foreach (var button in _iconSettings)
        {
            if (button != null && button.GetComponent<Image>() is { } image)
            {
                image.sprite = button.selectIcon == selectIcon ? images.getActiveImg() : images.getNegativeImg();
            }
        }
    }
}

/// <summary>Shows the icon of the player's team, and chooses one if there is none yet.</summary>
public sealed class LoginTeamIcon : SceneSingleton<LoginTeamIcon>
{
    internal const string Key = "teamid";
    private const int IconCount = 11;
    private const int FallbackIndex = 6;

    public Image[] imgs { get; set; } = [];

    public void SyncTeam()
    {
        var id = Preferences.HasKey(Key) ? Preferences.GetInt(Key) : DevConfigExtras.GetTeamId();
        // Writing the id back makes a default permanent: the next call finds the key and no longer
        // asks DevConfigExtras.
        Preferences.SetInt(Key, id);
        if (imgs.Length != IconCount)
        {
            Debug.LogError("check team img num");
        }
        else if (GetComponent<Image>() is { } image)
        {
            // Ids count from 1 and the array from 0: id 11 shows imgs[10], while 0 or 12 falls
            // back to imgs[6] and stays stored as it is.
            image.sprite = imgs[id is >= 1 and <= IconCount ? id - 1 : FallbackIndex].sprite;
        }
    }

    protected override void Start() => SyncTeam();
}
