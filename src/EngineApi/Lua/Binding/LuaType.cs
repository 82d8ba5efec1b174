using System.Reflection;

namespace EngineApi.Lua;

/// <summary>A host type as scripts see it. Its members are looked up when a script first asks for them.</summary>
internal sealed class LuaType(LuaTypes types, int id, Type type, string name, string[]? members)
{
    public const string Constructor = "constructor";

    private const BindingFlags Declared = BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private readonly Dictionary<(string, bool), LuaMember?> _found = [];
    private ILookup<string, MemberInfo>? _declared;

    public int Id { get; } = id;

    public Type Type { get; } = type;

    public string Name { get; } = name;

    public string[]? Members { get; } = members;

    /// <summary>Null if there is no such member here or in a listed base.</summary>
    /// <param name="onType">Whether a script reads it from the type's table, not from an object.</param>
    public LuaMember? Find(string member, bool onType)
    {
        // Missing members aren't cached: scripts could ask for any number of names.
        if (!_found.TryGetValue((member, onType), out var found) && Build(member, onType) is { } built)
        {
            found = _found[(member, onType)] = built;
        }
        return found;
    }

    private LuaMember? Build(string member, bool onType)
    {
        if (onType && (member == Constructor || types.Dialect.JoinsStaticAndInstance && member == "New"))
        {
            // If a list for plug-ins names single members, the constructor has to be among them.
            return types.Dialect.UsesFullNames && Members?.Contains(Constructor) == false ? null : LuaMember.Construct(this, types.Dialect);
        }
        var above = types.Base(Type);
        var inherited = above?.Find(member, onType);
        var listed = Members is null ? null : Array.Find(Members, entry => entry.AsSpan().TrimEnd("!~").SequenceEqual(member));
        if (Members is not null && !member.StartsWith("op_") && listed is null)
        {
            return inherited;
        }
        _declared ??= Declare().ToLookup(NameOf);
        var own = _declared[member].Where(found => types.Dialect.JoinsStaticAndInstance || IsStatic(found) == onType || IsOperator(found)).ToList();
        if (own.Count == 0)
        {
            return inherited;
        }
        var made = LuaMember.Create(this, member, own, onType, types.Dialect, above?.Type.IsInterface == true ? null : inherited);
        return listed?[^1] switch
        {
            '!' => made with { Setter = null },
            '~' => made.WithoutEffect(this, own[0], types.Dialect),
            _ => made,
        };
    }

    private IEnumerable<MemberInfo> Declare()
    {
        foreach (var found in Type.GetMembers(Declared).Where(IsOpen))
        {
            yield return found;
        }
        // Members of bases that aren't listed belong to the first listed type below them, except for those of the base library.
        var end = types.Base(Type)?.Type;
        for (var at = Type.BaseType; at is not null && at != end; at = at.BaseType)
        {
            if (at.Assembly == typeof(object).Assembly)
            {
                break;
            }
            foreach (var found in at.GetMembers(Declared).Where(IsOpen))
            {
                if (found is not MethodInfo { IsVirtual: true } method || method.GetBaseDefinition() == method)
                {
                    yield return found;
                }
            }
        }
    }

    private static bool IsOpen(MemberInfo member) => !member.IsDefined(typeof(LuaHideAttribute)) && member switch
    {
        MethodInfo { Name: "Equals" or "GetHashCode" or "ToString" or "GetType" or "Deconstruct" } => false,
        MethodInfo method => !method.ContainsGenericParameters && (!method.IsSpecialName || IsOperator(method) || IsIndexer(method))
            && LuaOverload.CanCross(method),
        PropertyInfo property => property.GetIndexParameters().Length == 0 && LuaOverload.CanCross(property.PropertyType),
        FieldInfo field => LuaOverload.CanCross(field.FieldType),
        _ => false,
    };

    private static string NameOf(MemberInfo member) =>
        member.GetCustomAttribute<LuaNameAttribute>()?.Name ?? (IsIndexer(member) ? member.Name.Replace("_", "") : member.Name);

    private static bool IsIndexer(MemberInfo member) => member.Name is "get_Item" or "set_Item";

    private static bool IsOperator(MemberInfo member) => member.Name.StartsWith("op_") && member.Name is not ("op_Implicit" or "op_Explicit");

    private static bool IsStatic(MemberInfo member) => member switch
    {
        MethodInfo method => method.IsStatic,
        FieldInfo field => field.IsStatic,
        PropertyInfo property => (property.GetMethod ?? property.SetMethod)!.IsStatic,
        _ => false,
    };
}
