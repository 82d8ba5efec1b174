using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>
/// How a surface reads and writes the stencil buffer, which has a number for each pixel. The surface is drawn only where the comparison holds: with
/// <see cref="CompareFunction.Less"/>, where the reference is less than the number.
/// </summary>
public sealed record StencilState(int reference, StencilOp operation, CompareFunction compare, ColorWriteMask colors, int readMask, int writeMask)
{
    internal void Begin(GL gl)
    {
        gl.Enable(EnableCap.StencilTest);
        var test = compare == CompareFunction.Disabled ? CompareFunction.Always : compare;
        gl.StencilFunc(StencilFunction.Never + ((int)test - (int)CompareFunction.Never), reference, (uint)readMask);
        gl.StencilMask((uint)writeMask);
        gl.StencilOp(GLEnum.Keep, GLEnum.Keep, operation switch
        {
            StencilOp.Zero => GLEnum.Zero,
            StencilOp.Replace => GLEnum.Replace,
            StencilOp.IncrementSaturate => GLEnum.Incr,
            StencilOp.DecrementSaturate => GLEnum.Decr,
            StencilOp.Invert => GLEnum.Invert,
            _ => GLEnum.Keep,
        });
        gl.ColorMask(colors.HasFlag(ColorWriteMask.Red), colors.HasFlag(ColorWriteMask.Green),
            colors.HasFlag(ColorWriteMask.Blue), colors.HasFlag(ColorWriteMask.Alpha));
    }

    internal static void End(GL gl)
    {
        gl.Disable(EnableCap.StencilTest);
        gl.ColorMask(true, true, true, true);
    }
}

public enum StencilOp
{
    Keep = 0,
    Zero = 1,
    Replace = 2,
    IncrementSaturate = 3,
    DecrementSaturate = 4,
    Invert = 5,
}

public enum CompareFunction
{
    Disabled = 0,
    Never = 1,
    Less = 2,
    Equal = 3,
    LessEqual = 4,
    Greater = 5,
    NotEqual = 6,
    GreaterEqual = 7,
    Always = 8,
}

[Flags]
public enum ColorWriteMask
{
    None = 0,
    Alpha = 1,
    Blue = 2,
    Green = 4,
    Red = 8,
    All = 15,
}
