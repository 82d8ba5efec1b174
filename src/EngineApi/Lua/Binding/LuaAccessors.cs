/*
 * Makes the operations that run when a script reads or writes a field or property, or calls a
 * delegate type. Getter and Setter put their code together in a LuaOperationBuilder at the first
 * call, and both use Access, which tells static members from those of an object. The overridable
 * pair shares lua.Overrides, keyed by member: the setter fills it, and the getter runs the real
 * operation as long as it finds no entry there.
 */
using System.Linq.Expressions;
using System.Reflection;

namespace EngineApi.Lua;

/// <summary>Getters and setters of fields and properties. Slot 1 is the object or the type's table.</summary>
internal static class LuaAccessors
{
    public static LuaLazyOperation Getter(MemberInfo member) => new(() =>
    {
        var builder = new LuaOperationBuilder();
        // The value of a constant is fetched once, while the code is built, and becomes part of
        // it.
        builder.AddResult(
            member is FieldInfo { IsLiteral: true } field ? Expression.Constant(field.GetValue(null), field.FieldType) : Access(builder, member, out _));
        return builder;
    });

    public static LuaLazyOperation Setter(MemberInfo member) => new(() =>
    {
        var builder = new LuaOperationBuilder();
        var target = Access(builder, member, out var self);
        if (typeof(Delegate).IsAssignableFrom(target.Type))
        {
            // The flag is false only for a property without a getter, whose present delegate can't
            // be read.
            builder.AssignDelegate(target, member is not PropertyInfo { CanRead: false });
        }
        else
        {
            var value = builder.Read(target.Type, 2);
            // A new Capacity for a collection, such as a List, goes through LimitCapacity together
            // with the present Count. Static members have no self and skip this.
            builder.AddStep(
                Expression.Assign(target, member.Name == "Capacity" && self is not null && self.Type.IsAssignableTo(typeof(System.Collections.ICollection))
                ? LuaOverload.LimitCapacity(value, Expression.Property(self, "Count"))
                : value));
        }
        if (self is { Type.IsValueType: true })
        {
            // The assignment has changed only a copy of the value, so this must come after it.
            builder.WriteBack(self);
        }
        return builder;
    });

    /// <summary>Returns the value that the scripts have set for themselves; if there is none, the member's real value.</summary>
    public static LuaLazyOperation OverridableGetter(MemberInfo member, LuaLazyOperation real) => new(() => (lua, count) =>
    {
        // A stored null counts as set, too.
        if (!lua.Overrides.TryGetValue(member, out var overriddenValue))
        {
            // Run is looked up at each call because it replaces itself once the code is made.
            return real.Run(lua, count);
        }
        LuaConverter.Get(GetValueType(member)).PushObject(lua, overriddenValue);
        return 1;
    });

    /// <summary>Stores the value for these scripts only.</summary>
    public static LuaLazyOperation OverridableSetter(MemberInfo member) => new(() => (lua, _) =>
    {
        lua.Overrides[member] = LuaConverter.Get(GetValueType(member)).ReadObject(lua, 2);
        return 0;
    });

    /// <summary>Converts a function to a delegate; scripts call the type for it, as in <c>TextAction(f)</c>.</summary>
    public static LuaLazyOperation MakeDelegate(Type type) => new(() => (lua, _) =>
    {
        var converted = LuaConverter.Get(type).ReadObject(lua, 2) ?? throw new LuaArgumentException("expect valid Delegate");
        lua.Objects.Push(converted);
        return 1;
    });

    /// <summary>Returns nil whatever the arguments are.</summary>
    public static LuaLazyOperation ReturnNil { get; } = new(static () => static (lua, _) =>
    {
        LuaJit.lua_pushnil(lua.L);
        return 1;
    });

    private static Type GetValueType(MemberInfo member) => (member as PropertyInfo)?.PropertyType ?? ((FieldInfo)member).FieldType;

    private static MemberExpression Access(LuaOperationBuilder builder, MemberInfo member, out ParameterExpression? self)
    {
        // A property without a getter is judged by its setter.
        var isStatic = member is FieldInfo { IsStatic: true } || member is PropertyInfo property && (property.GetMethod ?? property.SetMethod)!.IsStatic;
        self = isStatic ? null : builder.ReadInstance(member.DeclaringType!);
        return Expression.MakeMemberAccess(self, member);
    }
}
