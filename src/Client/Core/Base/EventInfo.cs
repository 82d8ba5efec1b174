/*
 * Wraps one handler of the event bus, either a delegate or a method found by reflection, behind a
 * single call. Events creates it through a factory method and keeps it in the list of its key.
 * Raising the event runs Call, and a false result makes Events drop the subscription. Owner is
 * what Events.Remove compares by reference.
 */
using System.Globalization;
using System.Reflection;
using Client.Core;

namespace Base;

/// <summary>One subscription: a callback, or an object's method that was looked up by its name.</summary>
internal sealed class EventInfo
{
    private readonly BoolFuncN? _callback;
    private readonly MethodInfo? _method;
    private readonly ParameterInfo[] _parameters = [];

    private EventInfo(object? owner, BoolFuncN? callback)
    {
        Owner = owner;
        _callback = callback;
    }

    private EventInfo(object? owner, MethodInfo? method)
    {
        Owner = owner;
        _method = method;
        _parameters = method?.GetParameters() ?? [];
    }

    public object? Owner { get; }

    /// <summary>
    /// A delegate to a static method has no target, so without an explicit owner Remove can't find
    /// it.
    /// </summary>
    public static EventInfo ForCallback(BoolFuncN? callback, object? owner) => new(owner ?? callback?.Target, callback);

    /// <summary>A method that can't be found is reported here, and its subscription ends with the first event.</summary>
    public static EventInfo ForMethod(object? target, string methodName)
    {
        if (target == null || methodName.Length == 0)
        {
            Debug.LogError("Base.Events call info param error");
            return new EventInfo(target, (MethodInfo?)null);
        }

        const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        // Takes the first method of that name, whatever its parameters; private methods of base
        // classes aren't among those searched.
        var method = Array.Find(target.GetType().GetMethods(Any), found => found.Name == methodName);
        if (method == null)
        {
            Debug.LogError("Base.Events can not find CallInfo =" + methodName + " Type=" + target.GetType().Name);
        }
        else if (method.ReturnType != typeof(bool))
        {
            Debug.LogError("Base.Events MethodInfo return type error ,bool expect but got " + method.ReturnType.Name);
        }
        return new EventInfo(target, method);
    }

    /// <summary>Returns whether the handler stays subscribed. A method always does unless it returns false.</summary>
    public bool Call(object?[] args, bool convert)
    {
        if (_callback != null)
        {
            // The callback gets null for no arguments, the bare value for one, and the whole array
            // for two or more.
            return _callback(args.Length switch { 0 => null, 1 => args[0], _ => args });
        }
        if (_method == null)
        {
            return false;
        }

        if (convert)
        {
            Convert(args);
        }
        if (args.Length != _parameters.Length)
        {
            // Surplus arguments are cut off and missing ones become null, which Invoke turns into
            // the default of a value type. Resizing copies, so the caller's array keeps its
            // length.
            Array.Resize(ref args, _parameters.Length);
        }
        // A void method returns null here, which isn't false, so it stays subscribed.
        return _method.Invoke(Owner, BindingFlags.DoNotWrapExceptions, null, args, null) is not false;
    }

    private void Convert(object?[] args)
    {
        for (var i = 0; i < Math.Min(args.Length, _parameters.Length); i++)
        {
            var type = _parameters[i].ParameterType;
            if (args[i] == null || type.IsInstanceOfType(args[i]))
            {
                continue;
            }
            try
            {
                // ChangeType can't produce an enum, so a long 2 first becomes the underlying int
                // 2, then the enum value.
                var value = System.Convert.ChangeType(
                    args[i], type.IsEnum ? Enum.GetUnderlyingType(type) : type, CultureInfo.InvariantCulture);
                args[i] = type.IsEnum ? Enum.ToObject(type, value!) : value;
            }
            catch (Exception e)
            {
                Debug.LogError("Base.Events.Call type cast error:" + e.Message + "  " + e.StackTrace);
            }
        }
    }
}
