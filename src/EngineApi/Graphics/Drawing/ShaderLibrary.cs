/*
 * Finds the compiled program for a material and gives it that material's own values. Get looks in
 * the shader's cache by variant, compiles on a miss and falls back to the standard shader. Apply
 * writes to the program in use, so the caller has to call Use on the program first.
 */
namespace EngineApi;

/// <summary>Inserts the code of materials' shaders into the engine's own shaders.</summary>
internal static class ShaderLibrary
{
    /// <summary>A shader that doesn't compile is logged once and replaced by the standard one.</summary>
    public static ShaderProgram Get(Material? material, Texture? texture, ShaderVariant variant)
    {
        var shader = material is null ? Shader.standard : material.shader;
        // The standard shader without a texture becomes Shader.plain; any other shader is kept,
        // with or without one.
        return Get(ReferenceEquals(shader, Shader.standard) && texture is null ? Shader.plain : shader, variant);
    }

    private static ShaderProgram Get(Shader shader, ShaderVariant variant)
    {
        if (!shader.programs.TryGetValue(variant, out var program))
        {
            var file = variant.HasFlag(ShaderVariant.MESH) ? "mesh" : "flat";
            // Once isBroken is set, further variants aren't compiled, which keeps the log to one
            // error. The variant's text, such as "MESH, TRIM", is split into #define lines by
            // Read.
            program = shader.isBroken ? null : ShaderProgram.TryCompile(shader.name, ShaderProgram.Read(file + ".vert", variant.ToString()),
                ShaderProgram.Read(file + ".frag", variant.ToString()).Replace("//PAINT", "#line 1\n" + shader.source));
            shader.isBroken = program is null;
            program ??= ReferenceEquals(shader, Shader.standard)
                ? throw new InvalidOperationException("The engine's default shader failed to compile on this graphics card.")
                : Get(Shader.standard, variant);
            // A fallback is cached here as well, so several shaders can share one program.
            shader.programs[variant] = program;
        }
        return program;
    }

    /// <summary>Sets the material's own uniforms; <paramref name="firstSlot"/> is the first free texture slot.</summary>
    public static void Apply(ShaderProgram program, Material? material, int firstSlot)
    {
        if (material is null)
        {
            // A program keeps its uniforms between draws, so scale 1 and offset 0 have to replace
            // those of the last material.
            program.Set("mainTexturePlace", new Vector4(1, 1, 0, 0));
            return;
        }
        program.Set("mainTexturePlace",
            new Vector4(material.mainTextureScale.x, material.mainTextureScale.y, material.mainTextureOffset.x, material.mainTextureOffset.y));
        foreach (var (name, value) in material.values)
        {
            program.SetAnySize(name, value);
        }
        foreach (var (name, texture) in material.textures)
        {
            Gl.Bind(firstSlot, texture);
            program.Set(name, firstSlot++);
        }
    }
}
