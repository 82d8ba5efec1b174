namespace Client.Ui;

/// <summary>Draws an effect just above its panel, and below the nodes that are meant to cover it.</summary>
public sealed class UIParticleHelper : ScriptBehaviour
{
    public UICanvasHelper[] upperCanvasNodes { get; set; } = [];

    public void RefreshSortingOrder()
    {
        var canvas = GetComponentInParent<Canvas>(true);
        if (canvas == null || GetComponent<ParticleSystem>() is not { } particles)
        {
            return;
        }
        particles.sortingOrder = canvas.sortingOrder + 1;
        foreach (var node in upperCanvasNodes)
        {
            if (node.GetComponent<Canvas>() == null)
            {
                var made = node.gameObject.AddComponent<Canvas>();
                (made.overrideSorting, made.sortingLayerID) = (true, 0);
            }
            node.GetComponent<Canvas>()!.sortingOrder = canvas.sortingOrder + 2;
        }
    }

    protected override void Start()
    {
        if (UIMgr.ins is { } screens)
        {
            screens.particleDict[gameObject.GetInstanceID()] = this;
        }
        RefreshSortingOrder();
    }

    protected override void OnDestroy() => UIMgr.ins?.particleDict.Remove(gameObject.GetInstanceID());
}

/// <summary>Marks a node that covers an effect of its panel.</summary>
public sealed class UICanvasHelper : ScriptBehaviour;
