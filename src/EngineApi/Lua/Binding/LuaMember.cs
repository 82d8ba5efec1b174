using System.Reflection;

namespace EngineApi.Lua;

/// <summary>One name of a type: a function with one or more forms, or a value that can be read, written or both.</summary>
internal sealed record LuaMember(LuaForm[] Forms, LuaBound? Function, LuaBound? Getter = null, LuaBound? Setter = null)
{
    public static LuaMember Create(LuaType type, string name, List<MemberInfo> members, LuaDialect dialect, LuaMember? inherited)
    {
        switch (members[0])
        {
            case FieldInfo field:
                var readsField = !typeof(Delegate).IsAssignableFrom(field.FieldType) || dialect.ReadsDelegates;
                return new([], null, readsField ? LuaAccess.Getter(field) : null, field.IsInitOnly || field.IsLiteral ? null : LuaAccess.Setter(field));
            case PropertyInfo property:
                var reads = property.GetMethod is { IsPublic: true } && (!typeof(Delegate).IsAssignableFrom(property.PropertyType) || dialect.ReadsDelegates);
                return new([], null, reads ? LuaAccess.Getter(property) : null, property.SetMethod is { IsPublic: true } && !IsInit(property) ? LuaAccess.Setter(property) : null);
        }
        IEnumerable<LuaForm> forms = members.OfType<MethodInfo>().OrderBy(OrderOf).ThenBy(static method => method.MetadataToken).Select(static method => new LuaForm(method));
        if (dialect.JoinsStaticAndInstance && inherited is not null)
        {
            // A derived type that adds a form to a name doesn't take the others away.
            var own = forms.ToArray();
            forms = own.Concat(inherited.Forms.Where(form => !own.Any(form.IsHiddenBy)));
        }
        return Choice([.. forms], dialect, string.Format(dialect.NoMethodFits, type.Name.Split('.')[^1], name));
    }

    /// <summary>Null for types that scripts can't make: static and abstract ones, and components, which belong to an object.</summary>
    public static LuaMember? Construct(LuaType type, LuaDialect dialect)
    {
        var made = type.Type;
        if (typeof(Delegate).IsAssignableFrom(made))
        {
            return new([], LuaAccess.MakeDelegate(made));
        }
        if (made.IsAbstract || made.IsEnum || made.ContainsGenericParameters || made.IsSubclassOf(typeof(Component)) || made == typeof(Component) || made == typeof(object))
        {
            return null;
        }
        var forms = made.GetConstructors()
            .Where(static constructor => !constructor.IsDefined(typeof(LuaHideAttribute)) && LuaForm.CanCross(constructor))
            .OrderBy(OrderOf).ThenBy(static constructor => constructor.MetadataToken)
            .Select(static constructor => new LuaForm(constructor)).ToList();
        if (made.IsValueType && forms.Count != 1)
        {
            forms.Insert(0, new LuaForm(made));
        }
        return forms.Count == 0 ? null : Choice([.. forms], dialect, string.Format(dialect.NoConstructorFits, type.Name.Split('.')[^1]));
    }

    private static LuaMember Choice(LuaForm[] forms, LuaDialect dialect, string noneFits)
    {
        if (forms.Length == 1)
        {
            return new(forms, new LuaBound(() => forms[0].Compile(dialect.ChecksCounts ? noneFits : null)));
        }
        return new(forms, new LuaBound(() => (lua, count) => Choose(forms, lua, count, noneFits).Call(lua, count)));
    }

    /// <summary>A count that only one form takes decides alone; otherwise the first form whose types fit.</summary>
    private static LuaForm Choose(LuaForm[] forms, LuaState lua, int count, string noneFits)
    {
        LuaForm? only = null;
        var several = false;
        foreach (var form in forms)
        {
            if (form.Takes(count, lua.Dialect))
            {
                several |= only is not null;
                only ??= form;
            }
        }
        if (!several)
        {
            return only ?? throw new LuaArgumentException(noneFits);
        }
        foreach (var form in forms)
        {
            if (form.Takes(count, lua.Dialect) && form.Fits(lua, count))
            {
                return form;
            }
        }
        throw new LuaArgumentException(noneFits);
    }

    private static int OrderOf(MethodBase method) => method.GetCustomAttribute<LuaOrderAttribute>()?.Order ?? 0;

    private static bool IsInit(PropertyInfo property) =>
        property.SetMethod!.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(System.Runtime.CompilerServices.IsExternalInit));
}
