using EngineApi.EventSystems;

namespace Client.Modes;

/// <summary>An entrance that players use by walking there, or by clicking on its sign.</summary>
public interface IPortal
{
    void Enter();
}

/// <summary>A sign that can be clicked.</summary>
public sealed class ClickableSign : ScriptBehaviour
{
    /// <summary>Seconds; a player who clicks again sooner is fighting in front of the sign, and doesn't want to leave.</summary>
    private const float MinClickInterval = 0.5f;

    private double _lastClick = double.NegativeInfinity;

    /// <summary>The object with the portal to which the sign belongs.</summary>
    public GameObject? Door;

    /// <summary>Width and height.</summary>
    public Vector2 Size;

    protected override void Update()
    {
        if (!Input.GetMouseButtonDown(0) || EventSystem.current?.IsPointerOverGameObject() == true)
        {
            return;
        }
        var isFighting = Time.time - _lastClick < MinClickInterval;
        _lastClick = Time.time;
        if (!isFighting && IsUnderMouse())
        {
            Door.Alive()?.GetComponent<IPortal>()?.Enter();
        }
    }

    private bool IsUnderMouse()
    {
        if (Camera.main is not { } camera)
        {
            return false;
        }
        var offset = camera.ScreenPointToRay(Input.mousePosition).origin - transform.position;
        return Math.Abs(offset.z) <= Size.x / 2 && Math.Abs(offset.y) <= Size.y / 2;
    }
}
