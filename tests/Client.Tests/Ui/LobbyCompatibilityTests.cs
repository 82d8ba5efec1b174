/*
 * Checks the choice of a team icon and the text for a remaining time. The icon, the buttons and
 * the stored "teamid" are linked only through the components under test: a click on a button must
 * change the preference, the icon's picture and the look of all buttons.
 */
using Client.Ui;
using EngineApi.UI;

namespace Client.Tests.Ui;

public sealed class LobbyCompatibilityTests : ScreenTest
{
    [Fact]
    public void TeamIconFollowsChoice()
    {
        var sprites = Enumerable.Range(0, 11).Select(_ => Sprite.Create(new Texture2D(2, 2), new Rect(0, 0, 2, 2), Vector2.zero)).ToArray();
        var icon = new GameObject("Icon", typeof(Image)).AddComponent<LoginTeamIcon>();
        icon.imgs = [.. sprites.Select(sprite => CreateImage(sprite, "i"))];
        Game.RunFrames();
        // No team was chosen here, so the icon itself must have stored an id in this range.
        Assert.InRange(Preferences.GetInt("teamid"), 2, 11);

        var buttonImages = new GameObject("Colors").AddComponent<ColorSelect>();
        (buttonImages.activeImg, buttonImages.negativeImg) = (CreateImage(sprites[0], "on"), CreateImage(sprites[1], "off"));
        var row = new GameObject("Row").transform;
        var buttons = Enumerable.Range(2, 3).Select(number =>
        {
            var button = new GameObject($"Button{number}", typeof(Image));
            // An inactive button doesn't run Awake before selectIcon is set. Toggling the row
            // afterwards wakes all three buttons together, when the siblings are complete.
            button.SetActive(false);
            button.transform.SetParent(row);
            button.AddComponent<btn_IconSetting>().selectIcon = number;
            return button;
        }).ToList();
        row.gameObject.SetActive(false);
        buttons.ForEach(button => button.SetActive(true));
        row.gameObject.SetActive(true);
        buttons[1].GetComponent<btn_IconSetting>()!.OnClick();
        Assert.Equal(3, Preferences.GetInt("teamid"));
        // Ids start at 1, so team 3 has the picture at index 2.
        Assert.Same(sprites[2], icon.GetComponent<Image>()!.sprite);
        Assert.Equal([sprites[1], sprites[0], sprites[1]], buttons.Select(button => button.GetComponent<Image>()!.sprite));

        static Image CreateImage(Sprite sprite, string name)
        {
            var image = new GameObject(name, typeof(Image)).GetComponent<Image>()!;
            image.sprite = sprite;
            return image;
        }
    }

    /// <summary>
    /// Negative means no limit and 0 expired. Incomplete hours are dropped; 90,000 s = 86,400 +
    /// 3,600 is one day and one hour.
    /// </summary>
    [Theory]
    [InlineData(-1, "Unlimited")]
    [InlineData(0, "OutOfDate")]
    [InlineData(59, "For 0 d 0 h")]
    [InlineData(90000, "For 1 d 1 h")]
    public void RemainingTimeIsFormattedInDaysAndHours(int seconds, string text) => Assert.Equal(text, TimeTransactor.SceondToDayHour(seconds));
}
