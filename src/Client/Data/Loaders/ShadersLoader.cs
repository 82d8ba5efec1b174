namespace Client.Data;

public sealed class ShadersLoader : ResourceLoaderBase
{
    public static ShadersLoader? ins { get; private set; }

    public Shader? GetShader(string shader_name)
    {
        var asset = "Shaders/" + shader_name + ".shader";
        var shader = Load<Shader>("shaders", asset, true);
        if (shader == null)
        {
            Debug.LogError("can not find shader " + asset);
        }
        return shader;
    }

    protected override void Awake() => ins = this;
}
