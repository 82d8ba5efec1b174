namespace EngineApi.Lua;

/// <summary>The name under which scripts know a member, if it differs from its own.</summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class LuaNameAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>Hides a public member from scripts.</summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class LuaHideAttribute : Attribute;

/// <summary>Allows calls of this method on destroyed objects, too.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LuaAllowDestroyedAttribute : Attribute;

/// <summary>Overloads with a lower number are tried first; without this attribute it is 0.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Constructor, Inherited = false)]
public sealed class LuaOverloadOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
