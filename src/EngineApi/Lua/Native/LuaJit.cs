using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace EngineApi.Lua;

/// <summary>
/// LuaJIT's C interface. Functions that can't allocate, call back or fail skip the runtime's transition, which makes them
/// about as cheap as a managed call; all others must keep it. Pushing allocates once Lua's stack is full: a function that Lua calls has room for 20 values,
/// or for 50 if scripts call it through its wrapper from border.lua.
/// Methods that Lua calls must not use the cheap functions themselves, not even by inlining: if .NET collects garbage just then, the
/// thread returns to Lua in the wrong mode, and the next call from there ends the program. They delegate to a method that is never inlined.
/// </summary>
internal static unsafe class LuaJit
{
    public const int RegistryIndex = -10000;
    public const int GlobalsIndex = -10002;
    public const int FirstUpvalue = GlobalsIndex - 1;

    // The mask for lua_sethook.
    public const int StepCountHook = 8;

    // Commands for lua_gc.
    public const int RestartCollector = 1;
    public const int Collect = 2;
    public const int KilobytesInUse = 3;

    // The mode for luaJIT_setmode.
    public const int CompilerOff = 0;

    private const string Library = "libluajit-5.1.so.2";

    private static class Loader
    {
        public static readonly nint Handle = LuaJitLoader.Load(Library);
        public static readonly nint RaiseError = Handle == 0 ? 0 : NativeLibrary.GetExport(Handle, "luaL_error");
    }

    /// <summary>
    /// The runtime may look for the library as early as when it compiles a method that refers to it, and must then find the one that
    /// <see cref="LuaJitLoader"/> has loaded.
    /// </summary>
#pragma warning disable CA2255 // No other moment is early enough.
    [ModuleInitializer]
#pragma warning restore CA2255
    public static void RegisterResolver() =>
        NativeLibrary.SetDllImportResolver(typeof(LuaJit).Assembly, static (name, _, _) => name == Library ? Loader.Handle : 0);

    public static bool IsInstalled => Loader.Handle != 0;

    /// <summary>The library's own function that raises an error with a message and the script's line.</summary>
    public static void* RaiseError => (void*)Loader.RaiseError;

    [DllImport(Library)] public static extern nint luaL_newstate();
    [DllImport(Library)] public static extern void luaL_openlibs(nint l);
    [DllImport(Library)] public static extern void lua_close(nint l);
    [DllImport(Library)]
    public static extern delegate* unmanaged[Cdecl, SuppressGCTransition]<void*, void*, nuint, nuint, void*>
        lua_getallocf(nint l, out void* data);
    [DllImport(Library)] public static extern void lua_setallocf(nint l, void* allocator, void* data);
    [DllImport(Library)] public static extern nint lua_atpanic(nint l, delegate* unmanaged[Cdecl]<nint, int> panic);
    [DllImport(Library)] public static extern int lua_gc(nint l, int what, int data);

    [DllImport(Library)] public static extern int lua_sethook(nint l, void* hook, int mask, int count);

    [DllImport(Library)] public static extern int luaJIT_setmode(nint l, int index, int mode);

    [DllImport(Library)] public static extern int luaL_loadbufferx(nint l, byte* text, nuint length, byte* name, byte* mode);
    [DllImport(Library)] public static extern int lua_pcall(nint l, int arguments, int results, int handler);
    [DllImport(Library)] public static extern int luaL_ref(nint l, int table);
    [DllImport(Library)] public static extern void luaL_unref(nint l, int table, int reference);

    [DllImport(Library)] public static extern void lua_createtable(nint l, int list, int fields);
    [DllImport(Library)] public static extern void* lua_newuserdata(nint l, nuint size);
    [DllImport(Library)] public static extern void lua_pushcclosure(nint l, void* function, int upvalues);
    [DllImport(Library)] public static extern void lua_pushlstring(nint l, byte* text, nuint length);
    [DllImport(Library)] public static extern void lua_pushlightuserdata(nint l, nint value);
    [DllImport(Library)] public static extern byte* lua_tolstring(nint l, int slot, out nuint length);
    [DllImport(Library)] public static extern void lua_rawset(nint l, int slot);
    [DllImport(Library)] public static extern void lua_rawseti(nint l, int slot, int index);
    [DllImport(Library)] public static extern int lua_next(nint l, int slot);

    [DllImport(Library), SuppressGCTransition] public static extern int lua_gettop(nint l);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_settop(nint l, int top);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushvalue(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_remove(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_insert(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_type(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern double lua_tonumber(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_toboolean(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern void* lua_touserdata(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern nint lua_topointer(nint l, int slot);

    /// <summary>Only for tables and userdata: a number would be converted, which allocates.</summary>
    [DllImport(Library), SuppressGCTransition] public static extern nuint lua_objlen(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushnil(nint l);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushnumber(nint l, double value);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushboolean(nint l, int value);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_rawget(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_rawgeti(nint l, int slot, int index);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_getmetatable(nint l, int slot);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_setmetatable(nint l, int slot);

    /// <summary>Only where the table has room already: a growing table would allocate.</summary>
    [DllImport(Library, EntryPoint = "lua_rawseti"), SuppressGCTransition] public static extern void lua_rawreplace(nint l, int slot, int index);

    /// <summary>Only for a value that is a string already: a number would be converted, which allocates.</summary>
    [DllImport(Library, EntryPoint = "lua_tolstring"), SuppressGCTransition] public static extern byte* lua_stringdata(nint l, int slot, out nuint length);
}
