using System.Reflection;

namespace EngineApi.Lua;

/// <summary>A member of a type, by name: a function with one or more overloads, or a value that can be read, written or both.</summary>
internal sealed record LuaMember(LuaOverload[] Overloads, LuaLazyOperation? Function, LuaLazyOperation? Getter = null, LuaLazyOperation? Setter = null)
{
    /// <summary>The number of the function's results if it is known to be always 0 or always 1, otherwise null.</summary>
    public int? ResultCount => Overloads.Select(static overload => overload.ResultCount).Distinct().ToList() is [< 2 and var count] ? count : null;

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
                    property.SetMethod is { IsPublic: true } && !IsInitOnly(property) ? LuaAccessors.Setter(property) : null);
        }
        var overloads = LuaOverload.CreateAll(members.OfType<MethodInfo>(), onType);
        if (dialect.JoinsStaticAndInstance && inherited is not null)
        {
            // Overloads in a derived type don't hide those of the base, unless their parameters are the same.
            overloads = [.. overloads, .. inherited.Overloads.Where(overload => !overloads.Any(overload.IsHiddenBy))];
        }
        overloads = dialect.JoinsStaticAndInstance && !onType ? LuaOverload.AddStaticOverloadsForObjects(overloads, type.Type) : overloads;
        return CreateFunction(overloads, dialect, string.Format(dialect.NoMethodMatches, type.Name.Split('.')[^1], name));
    }

    /// <summary>
    /// A static member that looks the same to scripts, but calls do nothing, and only the scripts themselves see values that they set.
    /// </summary>
    public LuaMember WithoutEffect(LuaType type, MemberInfo member, LuaDialect dialect)
    {
        if (member is not MethodInfo)
        {
            return new([], null, LuaAccessors.OverridableGetter(member, Getter!), LuaAccessors.OverridableSetter(member));
        }
        var noMethodMatches = string.Format(dialect.NoMethodMatches, type.Name.Split('.')[^1], member.Name);
        return CreateFunction([.. Overloads.Select(static overload => overload.WithoutEffect())], dialect, noMethodMatches) with { Overloads = [] };
    }

    /// <summary>
    /// The function that creates an object; null for types that scripts can't create, such as static and abstract ones, and components, which belong to an
    /// object.
    /// </summary>
    public static LuaMember? CreateConstructor(LuaType type, LuaDialect dialect)
    {
        var createdType = type.Type;
        if (typeof(Delegate).IsAssignableFrom(createdType))
        {
            return new([], LuaAccessors.MakeDelegate(createdType));
        }
        if (createdType == typeof(Object) || createdType == typeof(Component))
        {
            // Plain objects and components are of no use, but creating one is no error: scripts get nil.
            return new([], LuaAccessors.ReturnNil);
        }
        if (createdType.IsAbstract || createdType.IsEnum || createdType.ContainsGenericParameters || createdType.IsSubclassOf(typeof(Component))
            || createdType == typeof(object))
        {
            return null;
        }
        var constructors = createdType.GetConstructors()
            .Where(static constructor => !constructor.IsDefined(typeof(LuaHideAttribute)) && LuaOverload.CanConvert(constructor)).ToList();
        var overloads = LuaOverload.CreateAll(constructors);
        if (createdType.IsValueType && constructors.Count != 1)
        {
            overloads = [new LuaOverload(createdType), .. overloads];
        }
        return overloads.Length == 0 ? null : CreateFunction(overloads, dialect, string.Format(dialect.NoConstructorMatches, type.Name.Split('.')[^1]));
    }

    private static LuaMember CreateFunction(LuaOverload[] overloads, LuaDialect dialect, string noMatchMessage) =>
        new(overloads, overloads switch
        {
            [var only] when !dialect.ChecksArgumentCounts => only.Operation,
            [{ HasRest: false } only] => only.CreateCheckedOperation(noMatchMessage),
            _ => new LuaLazyOperation(() => new LuaOverloadResolver(overloads, noMatchMessage, dialect.MaxExtraArguments).Call),
        });

    private static bool IsInitOnly(PropertyInfo property) =>
        property.SetMethod!.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(System.Runtime.CompilerServices.IsExternalInit));
}
