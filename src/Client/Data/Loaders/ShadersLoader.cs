/*
 * Loads shaders by bare name through the base loader's cache.
 */
namespace Client.Data;

public sealed class ShadersLoader : ResourceLoader<ShadersLoader>
{
    public Shader? GetShader(string shader_name)
    {
        var asset = "Shaders/" + shader_name + ".shader";
        // Load stays silent here because the null check below logs the failure.
        var shader = Load<Shader>("shaders", asset, ignore_error: true);
        if (shader == null)
        {
            Debug.LogError("can not find shader " + asset);
        }
        return shader;
    }
}
