/*
 * Checks how template text becomes objects, how objects are cloned and how mistakes in templates
 * are reported. Template.Parse or Template.Load reads the text, Build or Instantiate creates the
 * objects, and the tests compare Lamp and Bulb with the lines that set their members. The text
 * names components by type, so the static constructor registers this assembly before the first
 * test runs.
 */
namespace EngineApi.Tests;

public sealed class TemplateTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    static TemplateTests() => ComponentTypes.Register(typeof(TemplateTests).Assembly);

    public void Dispose() => _host.Dispose();

    public sealed class Lamp : ScriptBehaviour
    {
        public float power = 1;
        public Color color { get; set; }
        public Transform? target;
        public Vector3[] path = [];
        public Transform[] chain = [];
        public List<Bulb> bulbs = [];
        public Bulb? spare;
        public List<GameObject> parts = [];
        /// <summary>
        /// Keeps the power that Awake saw: 1 would mean that Awake ran before the settings were
        /// applied, 40 that it ran after them.
        /// </summary>
        public int powerInAwake;

        protected override void Awake() => powerInAwake = (int)power;
    }

    [Serializable]
    public sealed class Bulb
    {
        public int watts { get; set; }
        public GameObject? socket;
    }

    /// <summary>
    /// Lamp refers to Shade and Pin above the lines that declare them, so these references can be
    /// resolved only after the objects have been read.
    /// </summary>
    private const string Text = """
        # A lamp with a shade.
        object Lamp
          layer: 10
          position: 1 2 3
          rotation: 0 90 0
          + Lamp
            power: 40
            color: #FF8000
            target: @Shade/Pin
            path: 0 0 1; 0 0 2
            chain: @Shade; @Shade/Pin
            spare:
              watts: 5
          object Shade
            active: false
            object Pin
              position: 0 1 0
        """;

    [Fact]
    public void TemplateCreatesObjectsWithSettingsAndReferences()
    {
        var created = Template.Parse("lamp", Text).Build().Single();
        var lamp = created.GetComponent<Lamp>()!;
        Assert.Equal(10, created.layer);
        Assert.Equal(new Vector3(1, 2, 3), created.transform.position);
        Assert.Equal(40, lamp.powerInAwake);
        Assert.Equal("FF8000", ColorUtility.ToHtmlStringRGB(lamp.color));
        Assert.Equal("Pin", lamp.target!.name);
        Assert.Equal(2, lamp.path.Length);
        Assert.Equal(["Shade", "Pin"], lamp.chain.Select(link => link.name));
        Assert.Equal(5, lamp.spare!.watts);
        Assert.Equal(0, Debug.errorCount);
    }

    [Fact]
    public void CloneIsDeepWithInternalReferences()
    {
        var original = Template.Parse("lamp", Text).Build().Single().GetComponent<Lamp>()!;
        original.bulbs.Add(new Bulb { watts = 7 });
        var copy = Object.Instantiate(original, new Vector3(5, 0, 0), Quaternion.identity);

        Assert.Equal("Lamp(Clone)", copy.name);
        Assert.Equal(new Vector3(5, 0, 0), copy.transform.position);
        Assert.True(copy.target!.IsChildOf(copy.transform));
        // References inside the cloned tree lead to the copy, and two references to the same Pin
        // still share one object.
        Assert.Same(copy.target, copy.chain[1]);
        Assert.False(copy.transform.Find("Shade")!.gameObject.activeSelf);
        // Bulb is a plain serializable object. If it were shared, changing the clone's bulb would
        // change the original's too.
        Assert.NotSame(original.bulbs[0], copy.bulbs[0]);
        Assert.Equal(7, copy.bulbs[0].watts);
        Assert.Equal(40, copy.powerInAwake);
    }

    [Fact]
    public void InvalidLineIsLoggedWithItsNumberAndSkipped()
    {
        var lines = new List<string>();
        Debug.logMessageReceived += (message, _, _) => lines.Add(message);
        var created = Template.Parse("lamp.template", """
            object Lamp
              position: 1 two 3
              + NoSuchThing
              + Lamp
                power: lots
                colour: red
                target: @Nowhere
              layer: 7
            """).Build().Single();

        Assert.Equal(7, created.layer);
        Assert.NotNull(created.GetComponent<Lamp>());
        // There is one message each for the lines with position, NoSuchThing, power, colour and
        // target. The layer line after them still takes effect.
        Assert.Equal(5, lines.Count);
        Assert.All(lines, line => Assert.StartsWith("lamp.template, line ", line));
    }

    /// <summary>
    /// The first template reaches b.template in three ways: with a use line, as an item of a list
    /// and in a field of a nested object. Each time b.template leads back to a.template.
    /// </summary>
    [Theory]
    [InlineData("use b.template")]
    [InlineData("+ Lamp\n    parts: @/; b.template")]
    [InlineData("+ Lamp\n    spare:\n      socket: b.template")]
    public void RecursiveTemplateIsLoggedAndSkipped(string line)
    {
        var folder = Directory.CreateTempSubdirectory();
        ContentFiles.SetRoots(folder.FullName, ContentFiles.FindBasePath());
        try
        {
            File.WriteAllText(Path.Combine(folder.FullName, "a.template"), $"object A\n  {line}\n  object End");
            File.WriteAllText(Path.Combine(folder.FullName, "b.template"), "object B\n  use a.template");
            var lines = new List<string>();
            Debug.logMessageReceived += (message, _, _) => lines.Add(message);

            // End comes after the recursive line, so finding it shows that the rest was still
            // built.
            Assert.NotNull(Template.Load("a.template").Instantiate().transform.Find("End"));
            Assert.Equal("b.template, line 2: a.template uses itself", lines.Single());
        }
        finally
        {
            // The roots are static, so without this, later tests would look for content in the
            // deleted folder.
            ContentFiles.SetRoots(ContentFiles.FindBasePath());
            folder.Delete(true);
        }
    }
}
