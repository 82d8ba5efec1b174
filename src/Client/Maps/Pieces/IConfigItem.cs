namespace Client.Maps;

/// <summary>One row of a script table, converted for the game's code.</summary>
public interface IConfigItem
{
    int GetKey();

    void SetKey(int key);

    /// <summary>Fills this row from its cells.</summary>
    void CreateByLuaTable(ConfigCells cells);
}
