namespace EngineApi.Lua;

/// <summary>The types of Lua values, with the numbers of the C interface.</summary>
internal enum LuaKind
{
    None = -1,
    Nil = 0,
    Boolean = 1,
    LightUserdata = 2,
    Number = 3,
    String = 4,
    Table = 5,
    Function = 6,
    Userdata = 7,
    Thread = 8,
}
