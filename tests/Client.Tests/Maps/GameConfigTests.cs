/*
 * Checks how tables of text cells become config objects and how map version and theme strings are
 * read. Rows reach GameConfig directly, through a lookup by table name, or from a Lua state, and
 * bad input may cost only the smallest possible part: a row, an entry or a table.
 */
using Client.Maps;
using EngineApi.Lua;

namespace Client.Tests.Maps;

public sealed class GameConfigTests : GameTest
{
    [Fact]
    public void FirstOfRowsWithSameIdWins()
    {
        var config = new GameConfig();
        // "4" and "04" are both id 4, and "x" is no number. All three rows together may log just
        // one error.
        config.InitConfig<ComponentConfig>([("4", Row(("name", "Box"))), ("x", null), ("04", Row(("name", "Ball")))]);
        Assert.Equal("Box", config.GetComponentConfig(4)!.name);
        Assert.Null(config.GetComponentConfig(5));
        Assert.Equal(1, Debug.errorCount);
    }

    [Fact]
    public void InvalidCellDropsOnlyItsTable()
    {
        var config = new GameConfig();
        config.InitAllConfig(name => name switch
        {
            "TBX.component_config" => [("1", Row()), ("2", Row(("group_id", "two")))],
            "TBX.OldComponentIndex_config" => [("1", Row(("prefab_name", "25/48"), ("index_id", "9")))],
            _ => null,
        });
        Assert.Null(config.GetComponentConfig(1));
        Assert.Equal(9, config.GetComponentIdByName("25/48"));
        Assert.Equal(0, config.GetComponentIdByName("25/49"));
    }

    [Fact]
    public void InvalidEntryDropsOnlyItself()
    {
        using var lua = new LuaState(new LuaTypes(LuaDialect.Game));
        // version is a plain number among the rows and has to be passed over without losing entry
        // 4.
        lua.Run("TBX = { component_config = { version = 3, [4] = { name = 'Box', group_id = 2, copy_allow = true } } }");
        var config = new GameConfig();
        config.InitConfig<ComponentConfig>(ScriptTables.ReadRows(lua, "TBX.component_config"));
        Assert.Equal(("Box", 2), (config.GetComponentConfig(4)!.name, config.GetComponentConfig(4)!.group_id));
    }

    [Theory]
    [InlineData("1,2", 2, true)]
    [InlineData("1,12,3", 2, false)]
    [InlineData("1, 2", 2, false)]
    public void ThemeListIsComparedByElement(string list, int theme, bool has) => Assert.Equal(has, MapVersions.IsHasTheme(list, theme));

    [Theory]
    [InlineData("1.1", true)]
    [InlineData("1.0", false)]
    [InlineData("2", false)]
    [InlineData("1.1.0", false)]
    public void DetectsNewMapFormatByVersion(string version, bool isNewFormat) => Assert.Equal(isNewFormat, MapVersions.IsNewMapVersion(version));

    /// <summary>
    /// Without arguments this gives a row with no cells; a column named twice would throw in
    /// ToDictionary.
    /// </summary>
    private static ConfigCells Row(params (string Column, string Text)[] cells) => new(cells.ToDictionary(cell => cell.Column, string? (cell) => cell.Text));
}
