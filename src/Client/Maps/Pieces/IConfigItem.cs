namespace Client.Maps;

/// <summary>One row of a script table as the game keeps it.</summary>
public interface IConfigItem
{
    int GetKey();

    void SetKey(int key);

    void CreateByLuaTable(ConfigCells table);
}
