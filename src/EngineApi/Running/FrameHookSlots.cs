using System.Runtime.CompilerServices;

namespace EngineApi;

/// <summary>The methods of behaviors that the engine calls in each frame or physics step, by their names.</summary>
internal enum FrameHook
{
    Update,
    LateUpdate,
    FixedUpdate,
}

/// <summary>A behavior's position in the list of each hook, counted from 1; 0 if the list doesn't contain the behavior.</summary>
[InlineArray(3)]
internal struct FrameHookSlots
{
    private int _first;
}
