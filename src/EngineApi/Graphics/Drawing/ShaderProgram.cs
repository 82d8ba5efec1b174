/*
 * Builds OpenGL programs from source text and sets their uniforms by name. Read prepares a source
 * with its symbols; TryCompile compiles both stages and links them, and wraps the program in an
 * instance only if that succeeds. The setters act on whichever program is in use, so Use has to
 * come first. They find their uniforms through GetLocation, which remembers the locations for each
 * program.
 */
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>A compiled shader.</summary>
internal sealed class ShaderProgram : IDisposable
{
    private readonly uint _program;
    private readonly Dictionary<string, int> _locations = [];

    private ShaderProgram(uint program) => _program = program;

    /// <summary>Reads one of the engine's own sources, with these preprocessor symbols defined ("A, B").</summary>
    public static string Read(string file, string symbols = "")
    {
        using var stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream(file)!;
        using var reader = new StreamReader(stream);
        // A #version line must come before all other code, so the defines go right behind it:
        // "MESH, SOFT" adds two lines there.
        var version = reader.ReadLine();
        var defines = symbols.Split(", ", StringSplitOptions.RemoveEmptyEntries).Select(name => $"#define {name}\n");
        return $"{version}\n{string.Concat(defines)}{reader.ReadToEnd()}";
    }

    /// <summary>Null, with an error in the log, if the source doesn't compile.</summary>
    public static ShaderProgram? TryCompile(string name, string vertex, string fragment)
    {
        var gl = Gl.api;
        var program = gl.CreateProgram();
        // Null means success, so the fragment stage is compiled only if the vertex stage was, and
        // the first error is the one reported.
        var error = CompileAndAttach(program, ShaderType.VertexShader, vertex) ?? CompileAndAttach(program, ShaderType.FragmentShader, fragment);
        if (error is null)
        {
            gl.LinkProgram(program);
            error = gl.GetProgram(program, ProgramPropertyARB.LinkStatus) == 0 ? gl.GetProgramInfoLog(program) : null;
        }
        if (error is null)
        {
            return new ShaderProgram(program);
        }
        // This also frees the attached shaders, which are already marked for deletion.
        gl.DeleteProgram(program);
        Debug.LogError($"Shader {name}: {error.Trim().Split('\n')[0]}");
        return null;
    }

    public void Use() => Gl.api.UseProgram(_program);

    public void Set(string uniform, float value) => Gl.api.Uniform1(GetLocation(uniform), value);

    public void Set(string uniform, int value) => Gl.api.Uniform1(GetLocation(uniform), value);

    public void Set(string uniform, Vector3 value) => Gl.api.Uniform3(GetLocation(uniform), value.x, value.y, value.z);

    public void Set(string uniform, Vector4 value) => Gl.api.Uniform4(GetLocation(uniform), value.x, value.y, value.z, value.w);

    public unsafe void Set(string uniform, in Matrix4x4 value)
    {
        // With transposing off, OpenGL reads 16 floats column by column from m00 on, so the fields
        // of Matrix4x4 must lie in memory in that order.
        fixed (float* numbers = &value.m00)
        {
            Gl.api.UniformMatrix4(GetLocation(uniform), 1, false, numbers);
        }
    }

    /// <summary>Sets a uniform of any size to a value of a material.</summary>
    public void SetAnySize(string uniform, Vector4 value)
    {
        // The location is -1 for a value that the shader doesn't use. Otherwise the uniform takes
        // as many components as it has: a vec2 gets x and y.
        var location = GetLocation(uniform);
        if (location < 0)
        {
            return;
        }
        // The graphics card ignores calls of the wrong size, so all are tried.
        Gl.api.Uniform4(location, value.x, value.y, value.z, value.w);
        Gl.api.Uniform3(location, value.x, value.y, value.z);
        Gl.api.Uniform2(location, value.x, value.y);
        Gl.api.Uniform1(location, value.x);
    }

    public void Dispose()
    {
        if (Gl.isReady)
        {
            Gl.api.DeleteProgram(_program);
        }
    }

    private static string? CompileAndAttach(uint program, ShaderType type, string source)
    {
        var gl = Gl.api;
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        var error = gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0 ? gl.GetShaderInfoLog(shader) : null;
        gl.AttachShader(program, shader);
        // OpenGL keeps it until the program is deleted.
        gl.DeleteShader(shader);
        return error;
    }

    private int GetLocation(string uniform)
    {
        if (!_locations.TryGetValue(uniform, out var location))
        {
            // Locations are fixed once a program is linked. The -1 of an unknown name is stored
            // too, so OpenGL is asked only once.
            _locations[uniform] = location = Gl.api.GetUniformLocation(_program, uniform);
        }
        return location;
    }
}
