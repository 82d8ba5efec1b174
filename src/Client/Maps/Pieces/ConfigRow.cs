using System.Reflection;

namespace Client.Maps;

/// <summary>A row with a public field for each column, named like the column.</summary>
public abstract class ConfigRow : IConfigItem
{
    public int id;

    public int GetKey() => id;

    public void SetKey(int key) => id = key;

    public void CreateByLuaTable(ConfigCells cells)
    {
        foreach (var column in GetType().GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
        {
            column.SetValue(this, column.FieldType == typeof(int) ? cells.GetNumber(column.Name) : cells.GetText(column.Name));
        }
    }
}
