/*
 * Checks helpers for components, children, rotations, file digests and text width. The tests of
 * components and children share a chain of three objects, top > middle > low, and search from the
 * middle one, which has both a parent and a child.
 */
using Client.Core;
using EngineApi.UI;

namespace Client.Tests.Core;

public sealed class CoreHelperTests : GameTestWithLongFrames
{
    private sealed class Mark : ScriptBehaviour;

    private readonly Transform _top;
    private readonly Transform _middle;
    private readonly Transform _low;

    public CoreHelperTests()
    {
        _top = new GameObject("top").transform;
        _middle = new GameObject("middle").transform;
        _low = new GameObject("low").transform;
        _middle.SetParent(_top);
        _low.SetParent(_middle);
    }

    [Fact]
    public void FindsComponentOnSelfThenParentThenChild()
    {
        Assert.Null(_middle.GetComponentFully<Mark>());
        // Marks are added in reverse order of precedence, so each new one must displace the
        // previous result: child, then parent, then the object itself.
        var low = _low.FetchComponent<Mark>();
        Assert.Same(low, _middle.GetComponentFully<Mark>());
        var top = _top.FetchComponent<Mark>();
        Assert.Same(top, _middle.GetComponentFully<Mark>());
        var own = _middle.FetchComponent<Mark>();
        Assert.Same(own, _middle.GetComponentFully<Mark>());
        Assert.Same(own, _middle.FetchComponent<Mark>());

        // Three searches in a row, each including the object itself: own; own and top upwards; own
        // and low downwards. Duplicates stay.
        Assert.Equal([own, own, top, own, low], _middle.GetComponentsFully<Mark>());

        var next = _middle.ReplaceComponent<Mark>();
        Game.RunFrames();
        Assert.Equal([next], _middle.GetComponents<Mark>());
    }

    [Fact]
    public void DestroysChildrenByIndex()
    {
        Assert.False(_top.DestroyChild(1));
        Assert.False(_top.DestroyChild(-1));
        // An extension method can be called on null, and here reports that nothing was destroyed.
        Assert.False(((Transform?)null).DestroyFirstChild());
        Assert.True(_top.DestroyFirstChild());
        Game.RunFrames();
        // The field still holds its reference; the comparison is true because the engine's ==
        // treats destroyed objects as null.
        Assert.True(_middle == null);
    }

    /// <summary>
    /// 270 is three quarter turns, -180 is two, and 89.9 isn't rounded up to one.
    /// </summary>
    [Theory]
    [InlineData(270, true)]
    [InlineData(-180, false)]
    [InlineData(89.9f, false)]
    public void OddQuarterTurnsSwapXAndZ(float y, bool swaps) =>
        Assert.Equal(swaps, new Vector3(0, y, 0).NeedRotateYSwapXZ(90));

    [Fact]
    public void ComputesFileDigest()
    {
        // GetTempFileName creates the file with zero bytes, so this is the digest of empty input.
        // A missing file shows in the return value, not as an exception.
        var file = Path.GetTempFileName();
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", MD5Code.GetMD5HashFromFile(file));
        File.Delete(file);
        Assert.Equal("", MD5Code.GetMD5HashFromFile(file));
    }

    [Fact]
    public void LongTextIsTruncatedToWidth()
    {
        var text = _top.gameObject.AddComponent<Text>();
        text.font = Font.standard;
        // Leaves room for two characters but not three. The dots are added on top of this width.
        var maxWidth = text.font.Measure("大家", text.fontSize) + 1;
        Assert.Equal("大家...", Utils.ProcessTextStrByMaxWidth(text, "大家好", maxWidth));
        Assert.Equal("大家", Utils.ProcessTextStrByMaxWidth(text, "大家", maxWidth));
    }
}
