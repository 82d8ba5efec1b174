using System.Reflection;

namespace EngineApi.Lua;

/// <summary>A host type as scripts see it. Its members are looked up when a script first uses them.</summary>
internal sealed class LuaType(LuaTypes types, int id, Type type, string name, string[]? members)
{
    public const string Constructor = "constructor";

    private const BindingFlags DeclaredMembers = BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private readonly Dictionary<(string, bool), LuaMember?> _memberCache = [];
    private ILookup<string, MemberInfo>? _declaredMembers;

    public int Id { get; } = id;

    public Type Type { get; } = type;

    public string Name { get; } = name;

    /// <summary>The members that scripts see besides those of listed bases, with the marks of <see cref="LuaTypeList"/>; null for all public ones.</summary>
    public string[]? Members { get; } = members;

    /// <summary>A type whose static members scripts see here, too.</summary>
    public Type? Extras { get; set; }

    /// <summary>Null if there is no such member here or in a listed base.</summary>
    /// <param name="onType">Whether a script reads it from the type's table, not from an object.</param>
    public LuaMember? Find(string member, bool onType)
    {
        // Missing members aren't cached: scripts could ask for any number of names.
        if (!_memberCache.TryGetValue((member, onType), out var found) && Build(member, onType) is { } built)
        {
            found = _memberCache[(member, onType)] = built;
        }
        return found;
    }

    private LuaMember? Build(string member, bool onType)
    {
        if (onType && (member == Constructor || types.Dialect.JoinsStaticAndInstance && member == "New"))
        {
            // If a list for plug-ins names single members, the constructor has to be among them.
            return types.Dialect.UsesFullNames && Members?.Contains(Constructor) == false ? null : LuaMember.CreateConstructor(this, types.Dialect);
        }
        var listedBase = types.GetListedBase(Type);
        var inherited = listedBase?.Find(member, onType);
        var listed = Members is null ? null : Array.Find(Members, entry => entry.AsSpan().TrimEnd("!~").SequenceEqual(member));
        if (Members is not null && !member.StartsWith("op_") && listed is null && Extras?.GetMember(member) is not { Length: > 0 })
        {
            return inherited;
        }
        _declaredMembers ??= GetDeclaredMembers().ToLookup(GetScriptName);
        var ownMembers = _declaredMembers[member].Where(found => types.Dialect.JoinsStaticAndInstance || IsStatic(found) == onType || IsOperator(found))
            .ToList();
        if (ownMembers.Count == 0)
        {
            return inherited;
        }
        var result = LuaMember.Create(this, member, ownMembers, onType, types.Dialect, listedBase?.Type.IsInterface == true ? null : inherited);
        return listed?[^1] switch
        {
            '!' => result with { Setter = null },
            '~' => result.WithoutEffect(this, ownMembers[0], types.Dialect),
            _ => result,
        };
    }

    private IEnumerable<MemberInfo> GetDeclaredMembers()
    {
        foreach (var found in Type.GetMembers(DeclaredMembers).Concat(Extras?.GetMembers(DeclaredMembers) ?? []).Where(IsAccessible))
        {
            yield return found;
        }
        // Members of an unlisted base belong to the nearest listed type derived from it, except for those of .NET's core library.
        var end = types.GetListedBase(Type)?.Type;
        for (var baseType = Type.BaseType; baseType is not null && baseType != end; baseType = baseType.BaseType)
        {
            if (baseType.Assembly == typeof(object).Assembly)
            {
                break;
            }
            foreach (var found in baseType.GetMembers(DeclaredMembers).Where(IsAccessible))
            {
                if (found is not MethodInfo { IsVirtual: true } method || method.GetBaseDefinition() == method)
                {
                    yield return found;
                }
            }
        }
    }

    private static bool IsAccessible(MemberInfo member) => !member.IsDefined(typeof(LuaHideAttribute)) && member switch
    {
        MethodInfo { Name: "Equals" or "GetHashCode" or "ToString" or "GetType" or "Deconstruct" } => false,
        MethodInfo method => !method.ContainsGenericParameters && (!method.IsSpecialName || IsOperator(method) || IsIndexer(method))
            && LuaOverload.CanConvert(method),
        PropertyInfo property => property.GetIndexParameters().Length == 0 && LuaOverload.CanConvert(property.PropertyType),
        FieldInfo field => LuaOverload.CanConvert(field.FieldType),
        _ => false,
    };

    private static string GetScriptName(MemberInfo member) =>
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
