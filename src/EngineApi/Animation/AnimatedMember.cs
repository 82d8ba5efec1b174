/*
 * Gives animations access to members that they know only by name, with Vector4 as the common form
 * of all supported types. Find looks a member up by reflection once, and Make compiles a getter
 * and a setter for it, which the cache then keeps. The Pack overloads convert a member's value to
 * numbers, and the methods named To plus a type name convert it back.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace EngineApi;

/// <summary>A member made of up to four numbers, read and written without allocations.</summary>
internal sealed record AnimatedMember(Type Type, Func<object, Vector4> Get, Action<object, Vector4> Set)
{
    /// <summary>
    /// Also keeps null for members that can't be animated, so failed searches aren't repeated
    /// either.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type, string), AnimatedMember?> s_cache = new();

    /// <summary>Null unless there is such a member that can be set, and it is a float, int, vector or color.</summary>
    public static AnimatedMember? Find(Type owner, string name) => s_cache.GetOrAdd((owner, name), static key => Make(key.Item1, key.Item2));

    /// <summary>Converts a value of any supported type to up to four numbers.</summary>
    public static Vector4 ToNumbers(object value) => value switch
    {
        float number => Pack(number),
        int number => Pack(number),
        Vector2 vector => Pack(vector),
        Vector3 vector => Pack(vector),
        Color color => Pack(color),
        _ => (Vector4)value,
    };

    private static AnimatedMember? Make(Type owner, string name)
    {
        // A property needs a getter and a public setter; otherwise a public field of that name is
        // tried.
        MemberInfo? member = owner.GetProperty(name) is { CanRead: true, SetMethod.IsPublic: true } property ? property : owner.GetField(name);
        var type = (member as PropertyInfo)?.PropertyType ?? (member as FieldInfo)?.FieldType;
        const BindingFlags Flags = BindingFlags.Static | BindingFlags.NonPublic;
        // A type is supported if it has both conversions: float is named Single and so finds
        // ToSingle, while bool has no ToBoolean and gives null. A new type needs a Pack overload
        // and a To method, and a case in ToNumbers.
        if (type is null
            || typeof(AnimatedMember).GetMethod(nameof(Pack), Flags, [type]) is not { } pack
            || typeof(AnimatedMember).GetMethod("To" + type.Name, Flags) is not { } unpack)
        {
            return null;
        }
        var target = Expression.Parameter(typeof(object));
        var value = Expression.Parameter(typeof(Vector4));
        // The cast means that both delegates accept only objects of the owner's type.
        var access = Expression.MakeMemberAccess(Expression.Convert(target, owner), member!);
        // For a Vector3 member p, the getter amounts to Pack(((Owner)target).p) and the setter to
        // ((Owner)target).p = ToVector3(value). The typed calls avoid boxing the value.
        return new AnimatedMember(type,
            Expression.Lambda<Func<object, Vector4>>(Expression.Call(pack, access), target).Compile(),
            Expression.Lambda<Action<object, Vector4>>(Expression.Assign(access, Expression.Call(unpack, value)), target, value).Compile());
    }

    private static Vector4 Pack(float value) => new(value, 0);

    private static Vector4 Pack(int value) => new(value, 0);

    private static Vector4 Pack(Vector2 value) => new(value.x, value.y);

    private static Vector4 Pack(Vector3 value) => new(value.x, value.y, value.z);

    private static Vector4 Pack(Vector4 value) => value;

    private static Vector4 Pack(Color value) => new(value.r, value.g, value.b, value.a);

#pragma warning disable IDE0051 // Make finds these methods by the names of the types that they return.
    private static float ToSingle(Vector4 value) => value.x;

    /// <summary>
    /// Rounds because blended values are rarely whole: 1.9999 gives 2, where a plain cast would
    /// give 1. Halves go to the even number, so 2.5 gives 2.
    /// </summary>
    private static int ToInt32(Vector4 value) => (int)MathF.Round(value.x);

    private static Vector2 ToVector2(Vector4 value) => new(value.x, value.y);

    private static Vector3 ToVector3(Vector4 value) => new(value.x, value.y, value.z);

    private static Vector4 ToVector4(Vector4 value) => value;

    /// <summary>
    /// Same order as in Pack: r, g, b, a are x, y, z, w. AnimationKeys relies on it when it picks a
    /// curve by component name.
    /// </summary>
    private static Color ToColor(Vector4 value) => new(value.x, value.y, value.z, value.w);
#pragma warning restore IDE0051
}
