using System.Reflection;

namespace EngineApi.Lua;

/// <summary>A member of a type, by name: a function with one or more overloads, or a value that can be read, written or both.</summary>
internal sealed record LuaMember(LuaOverload[] Overloads, LuaLazyOperation? Function, LuaLazyOperation? Getter = null, LuaLazyOperation? Setter = null)
{
    /// <summary>The number of the function's results if it is always the same and at most one, otherwise null.</summary>
    public int? Results => Overloads.Select(static overload => overload.Results).Distinct().ToList() is [< 2 and var always] ? always : null;

    /// <param name="onType">Whether a script reads it from the type's table, not from an object.</param>
    public static LuaMember Create(LuaType type, string name, List<MemberInfo> members, bool onType, LuaDialect dialect, LuaMember? inherited)
    {
        switch (members[0])
        {
            case FieldInfo field:
                var readsField = !typeof(Delegate).IsAssignableFrom(field.FieldType) || dialect.ReadsDelegates;
                return new([], null, readsField ? LuaAccessors.Getter(field) : null, field.IsInitOnly || field.IsLiteral ? null : LuaAccessors.Setter(field));
            case PropertyInfo property:
                var reads = property.GetMethod is { IsPublic: true } && (!typeof(Delegate).IsAssignableFrom(property.PropertyType) || dialect.ReadsDelegates);
                return new([], null, reads ? LuaAccessors.Getter(property) : null,
                    property.SetMethod is { IsPublic: true } && !IsInit(property) ? LuaAccessors.Setter(property) : null);
        }
        var overloads = LuaOverload.Of(members.OfType<MethodInfo>(), onType);
        if (dialect.JoinsStaticAndInstance && inherited is not null)
        {
            // Overloads in a derived type don't hide those of the base, unless their parameters are the same.
            overloads = [.. overloads, .. inherited.Overloads.Where(overload => !overloads.Any(overload.IsHiddenBy))];
        }
        overloads = dialect.JoinsStaticAndInstance && !onType ? LuaOverload.WithObject(overloads) : overloads;
        return Choice(overloads, dialect, string.Format(dialect.NoMethodFits, type.Name.Split('.')[^1], name));
    }

    /// <summary>Looks the same to scripts, but what they set only they can read, and calls do nothing. For static members.</summary>
    public LuaMember WithoutEffect(LuaType type, MemberInfo member, LuaDialect dialect) => member is MethodInfo
        ? Choice([.. Overloads.Select(static overload => overload.WithoutEffect())], dialect,
            string.Format(dialect.NoMethodFits, type.Name.Split('.')[^1], member.Name)) with { Overloads = [] }
        : new([], null, LuaAccessors.OwnGetter(member, Getter!), LuaAccessors.OwnSetter(member));

    /// <summary>Null for types that scripts can't make: static and abstract ones, and components, which belong to an object.</summary>
    public static LuaMember? Construct(LuaType type, LuaDialect dialect)
    {
        var made = type.Type;
        if (typeof(Delegate).IsAssignableFrom(made))
        {
            return new([], LuaAccessors.MakeDelegate(made));
        }
        if (made == typeof(Object) || made == typeof(Component))
        {
            // Without an engine object behind them, they count as missing.
            return new([], LuaAccessors.Nothing);
        }
        if (made.IsAbstract || made.IsEnum || made.ContainsGenericParameters || made.IsSubclassOf(typeof(Component)) || made == typeof(object))
        {
            return null;
        }
        var constructors = made.GetConstructors()
            .Where(static constructor => !constructor.IsDefined(typeof(LuaHideAttribute)) && LuaOverload.CanCross(constructor)).ToList();
        var overloads = LuaOverload.Of(constructors);
        if (made.IsValueType && constructors.Count != 1)
        {
            overloads = [new LuaOverload(made), .. overloads];
        }
        return overloads.Length == 0 ? null : Choice(overloads, dialect, string.Format(dialect.NoConstructorFits, type.Name.Split('.')[^1]));
    }

    private static LuaMember Choice(LuaOverload[] overloads, LuaDialect dialect, string noneFits) =>
        new(overloads, overloads switch
        {
            [var only] when !dialect.ChecksCounts => only.Bound,
            [{ HasRest: false } only] => only.Checked(noneFits),
            _ => new LuaLazyOperation(() => new LuaOverloadResolver(overloads, noneFits, dialect.MostFurtherValues).Call),
        });

    private static bool IsInit(PropertyInfo property) =>
        property.SetMethod!.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(System.Runtime.CompilerServices.IsExternalInit));
}
