/*
 * Checks that TextRecord.Parse fills an existing object from indented text, leaves unlisted
 * members such as speed alone and carries on after a name that the class doesn't have.
 */
namespace EngineApi.Tests;

public class TextRecordTests
{
    [Serializable]
    public sealed class Point
    {
        public int at;
        public string name = "";
    }

    public sealed class Route
    {
        public float speed = 3;
        public Color color;
        public string[] texts = [];
        public List<Point> points = [];
    }

    [Fact]
    public void ParseChangesOnlyListedMembers()
    {
        var route = new Route();
        // A number sign starts a comment after a value, but not where it begins the value or
        // stands in quotes. A comma doesn't split a list item.
        TextRecord.Parse("route.asset", """
            # The way home
            color: #FF0000   # red
            texts:
              - one, two
              - three
            nonsense: 5
            points:
              -
                at: 2
                name: "Bridge # 4"
            """, route);

        Assert.Equal(3, route.speed);
        Assert.Equal(Color.red, route.color);
        Assert.Equal(["one, two", "three"], route.texts);
        Assert.Equal((2, "Bridge # 4"), (route.points[0].at, route.points[0].name));
    }
}
