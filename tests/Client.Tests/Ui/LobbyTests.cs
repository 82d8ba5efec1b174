/*
 * Follows a team choice from the clicked key to the stored "teamid", the icon and the highlighting
 * of the keys, and checks how a validity in seconds is worded. The objects are built by hand, and
 * the order in which they become active matters.
 */
using Client.Ui;
using EngineApi.UI;

namespace Client.Tests.Ui;

public sealed class LobbyTests : ScreenTest
{
    [Fact]
    public void TeamIconFollowsChoice()
    {
        var pictures = Enumerable.Range(0, 11).Select(_ => Sprite.Create(new Texture2D(2, 2), new Rect(0, 0, 2, 2), Vector2.zero)).ToArray();
        var icon = new GameObject("Icon", typeof(Image)).AddComponent<LoginTeamIcon>();
        icon.imgs = [.. pictures.Select(picture => With(picture, "i"))];
        Host.Step();
        // Before any click, the icon must already have stored an id from 2 to 11.
        Assert.InRange(Preferences.GetInt("teamid"), 2, 11);

        var colors = new GameObject("Colors").AddComponent<ColorSelect>();
        (colors.activeImg, colors.negativeImg) = (With(pictures[0], "on"), With(pictures[1], "off"));
        var row = new GameObject("Row").transform;
        var keys = Enumerable.Range(2, 3).Select(number =>
        {
            var key = new GameObject($"Key{number}", typeof(Image));
            // Keeps Awake from running before selectIcon is set. The row is switched off and on
            // later so that all keys wake with their siblings present.
            key.SetActive(false);
            key.transform.SetParent(row);
            key.AddComponent<btn_IconSetting>().selectIcon = number;
            return key;
        }).ToList();
        row.gameObject.SetActive(false);
        keys.ForEach(key => key.SetActive(true));
        row.gameObject.SetActive(true);
        keys[1].GetComponent<btn_IconSetting>()!.OnClick();
        Assert.Equal(3, Preferences.GetInt("teamid"));
        // The id counts from 1, the array from 0.
        Assert.Same(pictures[2], icon.GetComponent<Image>()!.sprite);
        // The clicked key shows the active picture, its two neighbors the negative one.
        Assert.Equal([pictures[1], pictures[0], pictures[1]], keys.Select(key => key.GetComponent<Image>()!.sprite));

        static Image With(Sprite picture, string name)
        {
            var made = new GameObject(name, typeof(Image)).GetComponent<Image>()!;
            made.sprite = picture;
            return made;
        }
    }

    /// <summary>
    /// 59 s is less than an hour and yields zeros, not "OutOfDate", which is for exactly 0. 90,000
    /// s is 25 hours.
    /// </summary>
    [Theory]
    [InlineData(-1, "Unlimited")]
    [InlineData(0, "OutOfDate")]
    [InlineData(59, "For 0 d 0 h")]
    [InlineData(90000, "For 1 d 1 h")]
    public void ValidityIsFormattedInDaysAndHours(int seconds, string text) => Assert.Equal(text, TimeTransactor.SceondToDayHour(seconds));
}
