using System.Reflection;
using Client.Script;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Functions of <see cref="UILuaBase"/> that only other people's scripts call.</summary>
public static class UILuaBaseExtensions
{
    /// <summary>The types in this project with functions of panels and other controls.</summary>
    private static readonly Type[] s_extensions = [typeof(UILuaBaseExtensions), typeof(UILuaPanelExtensions), typeof(UIPanelLoadingExtensions)];

    /// <summary>Calls a public method of the component, for scripts that know it only by name.</summary>
    public static void CallNativeMethod0(this UILuaBase control, string name)
    {
        if (!TryCall(control, name, []))
        {
            Debug.Log($"{control.GetType().Name} has no method {name}");
        }
    }

    /// <summary>Calls a public method of the component that takes these values; does nothing if there is none.</summary>
    public static void CallNativeMethodN(this UILuaBase control, string name, object?[] arguments) => TryCall(control, name, arguments);

    /// <summary>Puts a descendant of the object, or its component, into the table; <see cref="UIMarker"/> has the numbers of the types.</summary>
    /// <param name="userdata">For buttons: the table's function for clicks.</param>
    public static bool AutoBind(this UILuaBase control, string field, string path, int type, string userdata)
    {
        var child = control.transform.Find(path);
        if (child == null)
        {
            return false;
        }
        if (type is (int)UIMarker.MarkerType.Button or (int)UIMarker.MarkerType.LazyButton)
        {
            control.BindButton(field, child.GetComponent<Button>(), userdata);
        }
        else if (UIMarker.GetComponentType(type) is { } kind)
        {
            control.GetLuaTable()?.Set(field, child.GetComponent(kind));
        }
        else
        {
            if (type >= 0)
            {
                Debug.LogWarning($"{control.name}: {path} has the unknown mark type {type}; the object is bound instead of a UI component");
            }
            control.GetLuaTable()?.Set(field, child.gameObject);
        }
        return true;
    }

    /// <summary>Returns the result of the table's function <c>new</c>; the name is ignored.</summary>
    public static LuaTable? TryCallLuaFunctionRet(this UILuaBase control, string name)
    {
        if (control.GetLuaTable() is not { IsAlive: true } table)
        {
            return null;
        }
        using var make = table.Get<LuaFunction>("new");
        return make?.Call<LuaTable>();
    }

    /// <summary>Does nothing, and is kept for scripts that call it.</summary>
    public static void AutoBindElements(this UILuaBase _)
    {
    }

    private static bool TryCall(UILuaBase control, string name, object?[] arguments) =>
        TryCall(control.GetType(), control, name, arguments)
        || Array.Exists(s_extensions, type => TryCall(type, null, name, [control, .. arguments]));

    private static bool TryCall(Type type, UILuaBase? target, string name, object?[] arguments)
    {
        foreach (var method in type.GetMethods())
        {
            if (method.Name == name && LuaMgr.GetMainState()?.ConvertArguments(method, arguments) is { } fitting)
            {
                method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, fitting, null);
                return true;
            }
        }
        return false;
    }
}
