/*
 * Reads, writes and calls members through reflection, on one wrapped object or on a class. Each
 * public method picks the flags for instance or static members and passes them to the private
 * helpers Find, Read, Write and Names, which do the lookup. The instance flags throw when no
 * object is wrapped, so those calls fail before any lookup. Methods can be chosen by the types of
 * the arguments or by the parameters of a delegate type; Shape and Bind serve the second way.
 */
using System.Reflection;

namespace Client.Core.Legacy;

/// <summary>Accesses the members of an object or a class by name. Its methods for properties also find fields.</summary>
public sealed class TypeAccessWrapper
{
    private const BindingFlags PublicMembers = BindingFlags.Instance | BindingFlags.Public;
    private const BindingFlags PublicStaticMembers = BindingFlags.Static | BindingFlags.Public;
    private const string NoSuchMethod = "A method matching the name and shape requested could not be found.";

    private object? _wrappedObject;

    public TypeAccessWrapper(Type type, bool includeNonPublic = false)
    {
        WrappedType = type ?? throw new ArgumentNullException(nameof(type));
        IncludeNonPublic = includeNonPublic;
    }

    public TypeAccessWrapper(Type type, object obj, bool includeNonPublic = false) : this(type, includeNonPublic) => WrappedObject = obj;

    public TypeAccessWrapper(object obj, bool includeNonPublic = false) : this(obj.GetType(), obj, includeNonPublic)
    {
    }

    public Type WrappedType { get; }

    /// <summary>Null for a class alone: then only its static members can be accessed.</summary>
    public object? WrappedObject
    {
        get => _wrappedObject;
        // The check reads WrappedType, so the constructors set the type before the object. Null
        // passes and limits the wrapper to static members.
        set => _wrappedObject = value is null || WrappedType.IsInstanceOfType(value)
            ? value
            : throw new ArgumentException("Wrapped Object must be of type assignable to target type.");
    }

    public bool IncludeNonPublic { get; set; }

    private BindingFlags NonPublicFlag => IncludeNonPublic ? BindingFlags.NonPublic : 0;

    private BindingFlags StaticFlags => PublicStaticMembers | NonPublicFlag;

    /// <summary>
    /// Static members are not among these flags, so the instance methods do not find them even
    /// while an object is wrapped.
    /// </summary>
    private BindingFlags InstanceFlags => _wrappedObject is null
        ? throw new InvalidOperationException("Can only access static members.")
        : PublicMembers | NonPublicFlag;

    public static void SetProperty(object obj, string name, object? value) => new TypeAccessWrapper(obj, includeNonPublic: true).SetProperty(name, value);

    /// <summary>
    /// The cast unboxes, so a value type must match exactly: an int member read as long throws
    /// InvalidCastException.
    /// </summary>
    public static T? GetProperty<T>(object obj, string name) => (T?)new TypeAccessWrapper(obj, includeNonPublic: true).GetProperty(name);

    public static T? CallFunc<T>(object obj, string name, params object?[] args) =>
        (T?)new TypeAccessWrapper(obj, includeNonPublic: true).CallMethod(name, args);

    public MemberInfo[] GetMembers() => WrappedType.GetMembers(InstanceFlags);

    public MethodInfo[] GetMethods() => WrappedType.GetMethods(InstanceFlags);

    public string[] GetPropertyNames() => Names(InstanceFlags);

    public object? GetProperty(string name) => Read(name, InstanceFlags);

    public void SetProperty(string name, object? value) => Write(name, value, InstanceFlags);

    public object? CallMethod(string name, params object?[] args)
    {
        // The runtime types of the arguments select the overload. A null argument has no type and
        // counts as object.
        var method = Find(name, InstanceFlags, Array.ConvertAll(args, static arg => arg?.GetType() ?? typeof(object)), takeFirstIfAmbiguous: true);
        // An exception inside the called method arrives wrapped in a TargetInvocationException.
        return (method ?? throw new MissingMethodException(WrappedType.Name, name)).Invoke(_wrappedObject, args);
    }

    public object? CallMethod(string name, Type delegShape, params object?[] args) => GetMethod(name, delegShape).DynamicInvoke(args);

    public Delegate GetMethod(string name, Type delegShape) =>
        Bind(Find(name, InstanceFlags, Shape(delegShape), takeFirstIfAmbiguous: true), delegShape, _wrappedObject);

    public MemberInfo[] GetStaticMembers() => WrappedType.GetMembers(StaticFlags);

    public MethodInfo[] GetStaticMethods() => WrappedType.GetMethods(StaticFlags);

    public string[] GetStaticPropertyNames() => Names(StaticFlags);

    public object? GetStaticProperty(string name) => Read(name, StaticFlags);

    public void SetStaticProperty(string name, object? value) => Write(name, value, StaticFlags);

    public object? CallStaticMethod(string name, Type delegShape, params object?[] args) => GetStaticMethod(name, delegShape).DynamicInvoke(args);

    public Delegate GetStaticMethod(string name, Type delegShape) =>
        Bind(Find(name, StaticFlags, Shape(delegShape), takeFirstIfAmbiguous: false), delegShape, null);

    /// <summary>
    /// The parameters of the delegate's Invoke method are the signature to look for: Func&lt;int,
    /// string&gt; gives only int, as the return type is not part of it.
    /// </summary>
    private static Type[] Shape(Type delegShape) => delegShape.IsSubclassOf(typeof(Delegate))
        ? Array.ConvertAll(delegShape.GetMethod("Invoke")!.GetParameters(), static parameter => parameter.ParameterType)
        : throw new ArgumentException("Type must inherit from Delegate.", nameof(delegShape));

    /// <summary>
    /// Find compares parameters only, so an unsuitable return type first shows up here as an
    /// ArgumentException, which is rethrown with a clearer message. The MissingMethodException for
    /// a null method is no ArgumentException and passes the catch unchanged.
    /// </summary>
    private static Delegate Bind(MethodInfo? method, Type shape, object? target)
    {
        try
        {
            return Delegate.CreateDelegate(shape, target, method ?? throw new MissingMethodException(NoSuchMethod));
        }
        catch (ArgumentException e)
        {
            throw new ArgumentException(NoSuchMethod, e);
        }
    }

    /// <summary>
    /// Returns null when nothing matches. If several overloads match equally well, instance lookups
    /// fall back to the first method of that name, whatever its parameters; static lookups pass
    /// false and let the AmbiguousMatchException reach the caller.
    /// </summary>
    private MethodInfo? Find(string name, BindingFlags where, Type[] types, bool takeFirstIfAmbiguous)
    {
        try
        {
            return WrappedType.GetMethod(name, where, types);
        }
        catch (AmbiguousMatchException) when (takeFirstIfAmbiguous)
        {
            return WrappedType.GetMember(name, MemberTypes.Method, where).FirstOrDefault() as MethodInfo;
        }
    }

    /// <summary>
    /// Union drops repeated names, so a name found more than once is listed once, with properties
    /// before fields.
    /// </summary>
    private string[] Names(BindingFlags where) =>
        [.. WrappedType.GetProperties(where).Select(static member => member.Name).Union(WrappedType.GetFields(where).Select(static member => member.Name))];

    /// <summary>
    /// The empty type array asks for a property without index parameters, which keeps indexers out.
    /// </summary>
    private PropertyInfo? Property(string name, BindingFlags where) => WrappedType.GetProperty(name, where, null, null, [], null);

    /// <summary>
    /// A property wins over a field of the same name. An unknown name gives null, just like a
    /// member that holds null. For static members, reflection ignores the wrapped object passed
    /// here.
    /// </summary>
    private object? Read(string name, BindingFlags where) => Property(name, where) is { } property
        ? property.GetValue(_wrappedObject)
        : WrappedType.GetField(name, where)?.GetValue(_wrappedObject);

    /// <summary>
    /// An unknown name is ignored without an error. Any failure of the assignment, such as a wrong
    /// value type, a missing setter or an exception in the setter, becomes an ArgumentException
    /// with the cause inside.
    /// </summary>
    private void Write(string name, object? value, BindingFlags where)
    {
        try
        {
            if (Property(name, where) is { } property)
            {
                property.SetValue(_wrappedObject, value);
            }
            else
            {
                WrappedType.GetField(name, where)?.SetValue(_wrappedObject, value);
            }
        }
        catch (Exception e)
        {
            throw new ArgumentException("Mismatch when attempting to set property.", e);
        }
    }
}
