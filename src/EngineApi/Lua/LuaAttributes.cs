namespace EngineApi.Lua;

/// <summary>The name under which scripts know a type or member, when it isn't its own.</summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class LuaNameAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>Scripts don't see this public member.</summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class LuaHideAttribute : Attribute;

/// <summary>A question that destroyed objects answer, too.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LuaAfterEndAttribute : Attribute;

/// <summary>Forms of one member are tried in this order, then in that of the source.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Constructor, Inherited = false)]
public sealed class LuaOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
