using System.Globalization;
using System.Reflection;

namespace EngineApi.Events;

/// <summary>A listener that is stored with an event: a public method of an object or its component. It runs in the sandbox of the script that set it.</summary>
[Serializable]
public sealed class PersistentCall
{
    public GameObject? target { get; set; }

    public MethodName method { get; set; } = "";

    /// <summary>If set, it is passed to the method in place of the event's own value.</summary>
    public string argument { get; set; } = "";

    public EngineEventCallState state { get; set; } = EngineEventCallState.RuntimeOnly;

    /// <summary>The component that has the method, or the object itself.</summary>
    public Object? FindTarget()
    {
        if (target == null)
        {
            return null;
        }
        foreach (var component in target.components)
        {
            if (EngineEventBase.FindMethod(component.GetType(), method.text) is not null)
            {
                return component;
            }
        }
        return target;
    }

    internal void Invoke(object? value)
    {
        if (FindTarget() is not { } receiver)
        {
            return;
        }
        var info = EngineEventBase.FindMethod(receiver.GetType(), method.text)
            ?? throw new MissingMethodException(receiver.GetType().Name, method.text);
        if (!method.MayCall(receiver, info))
        {
            throw new MissingMethodException(receiver.GetType().Name, method.text);
        }
        method.RunInSandbox(() =>
        {
            object?[]? arguments = info.GetParameters() is not [var parameter] ? null
                : [argument.Length > 0 ? Convert.ChangeType(argument, parameter.ParameterType, CultureInfo.InvariantCulture) : value];
            return info.Invoke(receiver, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        });
    }
}
