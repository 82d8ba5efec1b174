using System.Runtime.CompilerServices;

namespace EngineApi.Lua;

/// <summary>Vector3 and Quaternion of .NET: scripts see those of the engine, which have the same components.</summary>
internal sealed class NumericsConverter<T, TEngine> : LuaConverter<T> where T : unmanaged where TEngine : unmanaged
{
    private readonly VectorConverter<TEngine> _engineValue = new();

    public override bool Fits(LuaState lua, int slot) => _engineValue.Fits(lua, slot);

    public override T Read(LuaState lua, int slot) => Unsafe.BitCast<TEngine, T>(_engineValue.Read(lua, slot));

    public override void Push(LuaState lua, T value) => _engineValue.Push(lua, Unsafe.BitCast<T, TEngine>(value));
}
