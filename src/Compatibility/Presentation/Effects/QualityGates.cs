using Client.Data;

namespace Client.Presentation;

/// <summary>Removes its object at low graphics quality.</summary>
public sealed class DestroyWhenQualityLow : ScriptBehaviour
{
    protected override void Start() => QualityGate.DestroyAtQuality(gameObject, QualityLevel.Low);
}

/// <summary>Removes its object at normal graphics quality.</summary>
public sealed class DestroyWhenQualityNormal : ScriptBehaviour
{
    protected override void Start() => QualityGate.DestroyAtQuality(gameObject, QualityLevel.Normal);
}

/// <summary>Removes its object on the weakest devices.</summary>
public sealed class DestroyWhenUseageTie : ScriptBehaviour
{
    protected override void Awake()
    {
        if (DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            Destroy(gameObject);
        }
    }
}

internal static class QualityGate
{
    public static void DestroyAtQuality(GameObject decoration, QualityLevel quality)
    {
        if (Settings.ins is not null && Settings._QualityLevel == quality)
        {
            Object.Destroy(decoration);
        }
    }
}
