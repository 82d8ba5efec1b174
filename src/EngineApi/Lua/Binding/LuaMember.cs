using System.Reflection;

namespace EngineApi.Lua;

/// <summary>A member of a type, by name: a function with one or more overloads, or a value that can be read, written or both.</summary>
internal sealed record LuaMember(LuaForm[] Forms, LuaBound? Function, LuaBound? Getter = null, LuaBound? Setter = null)
{
    /// <summary>The number of the function's results if it is always the same and at most one, otherwise null.</summary>
    public int? Results => Forms.Select(static form => form.Results).Distinct().ToList() is [< 2 and var always] ? always : null;

    /// <param name="onType">Whether a script reads it from the type's table, not from an object.</param>
    public static LuaMember Create(LuaType type, string name, List<MemberInfo> members, bool onType, LuaDialect dialect, LuaMember? inherited)
    {
        switch (members[0])
        {
            case FieldInfo field:
                var readsField = !typeof(Delegate).IsAssignableFrom(field.FieldType) || dialect.ReadsDelegates;
                return new([], null, readsField ? LuaAccess.Getter(field) : null, field.IsInitOnly || field.IsLiteral ? null : LuaAccess.Setter(field));
            case PropertyInfo property:
                var reads = property.GetMethod is { IsPublic: true } && (!typeof(Delegate).IsAssignableFrom(property.PropertyType) || dialect.ReadsDelegates);
                return new([], null, reads ? LuaAccess.Getter(property) : null,
                    property.SetMethod is { IsPublic: true } && !IsInit(property) ? LuaAccess.Setter(property) : null);
        }
        var forms = LuaForm.Of(members.OfType<MethodInfo>(), onType);
        if (dialect.JoinsStaticAndInstance && inherited is not null)
        {
            // Overloads in a derived type don't hide those of the base, unless their parameters are the same.
            forms = [.. forms, .. inherited.Forms.Where(form => !forms.Any(form.IsHiddenBy))];
        }
        forms = dialect.JoinsStaticAndInstance && !onType ? LuaForm.WithObject(forms) : forms;
        return Choice(forms, dialect, string.Format(dialect.NoMethodFits, type.Name.Split('.')[^1], name));
    }

    /// <summary>Looks the same to scripts, but what they set only they can read, and calls do nothing. For static members.</summary>
    public LuaMember WithoutEffect(LuaType type, MemberInfo member, LuaDialect dialect) => member is MethodInfo
        ? Choice([.. Forms.Select(static form => form.WithoutEffect())], dialect, string.Format(dialect.NoMethodFits, type.Name.Split('.')[^1], member.Name)) with { Forms = [] }
        : new([], null, LuaAccess.OwnGetter(member, Getter!), LuaAccess.OwnSetter(member));

    /// <summary>Null for types that scripts can't make: static and abstract ones, and components, which belong to an object.</summary>
    public static LuaMember? Construct(LuaType type, LuaDialect dialect)
    {
        var made = type.Type;
        if (typeof(Delegate).IsAssignableFrom(made))
        {
            return new([], LuaAccess.MakeDelegate(made));
        }
        if (made == typeof(Object) || made == typeof(Component))
        {
            // Without an engine object behind them, they count as missing.
            return new([], LuaAccess.Nothing);
        }
        if (made.IsAbstract || made.IsEnum || made.ContainsGenericParameters || made.IsSubclassOf(typeof(Component)) || made == typeof(object))
        {
            return null;
        }
        var constructors = made.GetConstructors()
            .Where(static constructor => !constructor.IsDefined(typeof(LuaHideAttribute)) && LuaForm.CanCross(constructor)).ToList();
        var forms = LuaForm.Of(constructors);
        if (made.IsValueType && constructors.Count != 1)
        {
            forms = [new LuaForm(made), .. forms];
        }
        return forms.Length == 0 ? null : Choice(forms, dialect, string.Format(dialect.NoConstructorFits, type.Name.Split('.')[^1]));
    }

    private static LuaMember Choice(LuaForm[] forms, LuaDialect dialect, string noneFits) =>
        new(forms, forms switch
        {
            [var only] when !dialect.ChecksCounts => only.Bound,
            [{ HasRest: false } only] => only.Checked(noneFits),
            _ => new LuaBound(() => new LuaChoice(forms, noneFits, dialect.MostFurtherValues).Call),
        });

    private static bool IsInit(PropertyInfo property) =>
        property.SetMethod!.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(System.Runtime.CompilerServices.IsExternalInit));
}
