using System.Runtime.CompilerServices;

namespace EngineApi.Lua;

/// <summary>The vectors and rotations of .NET: scripts see those of the engine, which have the same components.</summary>
internal sealed class NumericsValue<T, TEngine> : LuaValue<T> where T : unmanaged where TEngine : unmanaged
{
    private readonly VectorValue<TEngine> _engine = new();

    public override bool Fits(LuaState lua, int slot) => _engine.Fits(lua, slot);

    public override T Read(LuaState lua, int slot) => Unsafe.BitCast<TEngine, T>(_engine.Read(lua, slot));

    public override void Push(LuaState lua, T value) => _engine.Push(lua, Unsafe.BitCast<T, TEngine>(value));
}
