using System.Reflection;

namespace EngineApi.Lua;

/// <summary>
/// The types that scripts can see. Only listed types have members; an object of any other type shows those of its nearest listed base, and a
/// collection those that all collections have.
/// A type costs next to nothing until a script uses it. Lua states that follow each other can share this object, but not states that exist at the
/// same time in different threads.
/// <code>
/// var types = new LuaTypes(LuaDialect.Game).AddEngine();
/// types.Add&lt;Player&gt;("CS.Player");
/// types.Add(typeof(Queue&lt;&gt;), members: "Enqueue Count");
/// </code>
/// </summary>
public sealed class LuaTypes
{
    private readonly List<LuaType> _types = [];

    /// <summary>The first match counts, so base interfaces have to be added after those that derive from them.</summary>
    private readonly List<LuaType> _interfaces = [];
    private readonly Dictionary<Type, LuaType> _byType = [];
    private readonly Dictionary<string, LuaType> _byName = [];
    private readonly Dictionary<Type, LuaOverload> _invokers = [];
    private readonly List<(string Path, LuaType Type)> _tables = [];

    public LuaTypes(LuaDialect dialect)
    {
        Dialect = dialect;
        Create(typeof(object), "object", []);
    }

    internal LuaDialect Dialect { get; }

    /// <summary>The tables that scripts find when they start, in the order in which they were added.</summary>
    internal IReadOnlyList<(string Path, LuaType Type)> Tables => _tables;

    /// <summary>Adds the engine's own types, under their full names, and some of .NET.</summary>
    public LuaTypes AddEngine()
    {
        using var list = new StreamReader(typeof(LuaTypes).Assembly.GetManifestResourceStream("Lua/EngineTypes.txt")!);
        return AddList(list.ReadToEnd(), typeof(LuaTypes).Assembly);
    }

    /// <summary>Adds those types of an assembly that a text lists (see <see cref="LuaTypeList"/>).</summary>
    public LuaTypes AddList(string list, Assembly assembly)
    {
        new LuaTypeList(this, assembly).Add(list);
        return this;
    }

    /// <summary>The types of all <see cref="Tables"/>. A type with several names is repeated.</summary>
    public IEnumerable<Type> TypesWithLuaTable => _tables.Select(static table => table.Type.Type);

    public LuaTypes Add<T>(string? name = null, string? members = null) => Add(typeof(T), name, members);

    /// <param name="name">The name for scripts, with dots between tables; by default the type's own.</param>
    /// <param name="members">The members that scripts see besides those of listed bases, separated by blanks; by default all public ones.</param>
    public LuaTypes Add(Type type, string? name = null, string? members = null)
    {
        name ??= Dialect.UsesFullNames ? type.FullName!.Replace('+', '.') : type.Name.Split('`')[0];
        if (!_byType.TryGetValue(type, out var entry))
        {
            entry = Create(type, name, members?.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
        }
        // An open generic type has no table: scripts can use its objects, but not create any.
        if (!type.IsGenericTypeDefinition && !_tables.Contains((name, entry)))
        {
            _tables.Add((name, entry));
        }
        _byName.TryAdd(name, entry);
        _byName.TryAdd(type.FullName ?? type.Name, entry);
        _byName.TryAdd(type.Name, entry);
        return this;
    }

    /// <summary>Lets a listed type also show the public static members of another one.</summary>
    internal void AddStaticMembers(string name, Type from) => _byName[name].Extras = from;

    /// <summary>The entry that determines which members objects of the type have.</summary>
    internal LuaType Resolve(Type type)
    {
        if (_byType.TryGetValue(type, out var entry))
        {
            return entry;
        }
        // A closed generic type is listed by its open form.
        if (type.IsConstructedGenericType && _byType.TryGetValue(type.GetGenericTypeDefinition(), out var openType))
        {
            return Create(type, openType.Name, openType.Members);
        }
        return _byType[type] = GetListedBase(type) ?? _types[0];
    }

    /// <summary>The entry of the nearest listed base or, if there is none, of the first listed interface.</summary>
    internal LuaType? GetListedBase(Type type)
    {
        for (var baseType = type.BaseType; baseType is not null && baseType != typeof(object); baseType = baseType.BaseType)
        {
            if (_byType.ContainsKey(baseType) || baseType.IsConstructedGenericType && _byType.ContainsKey(baseType.GetGenericTypeDefinition()))
            {
                return Resolve(baseType);
            }
        }
        return _interfaces.Find(entry => entry.Type != type && entry.Type.IsAssignableFrom(type));
    }

    /// <summary>Whether the type itself is listed.</summary>
    public bool Has(Type type) => _byType.TryGetValue(type, out var entry) && entry.Type == type;

    /// <summary>Whether scripts can call a method. Checked when the host calls it by name on their behalf.</summary>
    internal bool CanCall(MethodInfo method)
    {
        var type = Resolve(method.ReflectedType!);
        return method.Name.StartsWith("set_", StringComparison.Ordinal)
            ? type.Find(method.Name[4..], onType: false)?.Setter is not null
            : type.Find(method.Name, method.IsStatic)?.Overloads.Any(overload => overload.IsCallOf(method)) == true;
    }

    /// <summary>Whether scripts can set a member of a type's objects.</summary>
    public bool CanSet(Type type, string member) => Resolve(type).Find(member, onType: false)?.Setter is not null;

    /// <summary>The overload that calls delegates of this type.</summary>
    internal LuaOverload GetInvoker(Type type)
    {
        if (!_invokers.TryGetValue(type, out var invoker))
        {
            invoker = _invokers[type] = LuaOverload.CreateAll(type.GetMethod("Invoke")!).First();
        }
        return invoker;
    }

    internal LuaType GetById(int id) => _types[id];

    internal Type? GetTypeById(double id) => id > 0 && id < _types.Count ? _types[(int)id].Type : null;

    /// <summary>A listed type by name; the game's own scripts can also name any component.</summary>
    internal Type? FindByName(string name) =>
        _byName.TryGetValue(name, out var entry) ? entry.Type
        : Dialect.UsesFullNames ? null
        : ComponentTypes.Find(name);

    private LuaType Create(Type type, string name, string[]? members)
    {
        var entry = new LuaType(this, _types.Count, type, name, members);
        _types.Add(entry);
        if (type.IsInterface)
        {
            _interfaces.Add(entry);
        }
        return _byType[type] = entry;
    }
}
