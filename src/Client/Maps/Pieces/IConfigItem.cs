namespace Client.Maps;

/// <summary>One row of a script table, converted for the game's code.</summary>
public interface IConfigItem
{
    int GetKey();

    void SetKey(int key);

    void CreateByLuaTable(ConfigCells cells);
}
