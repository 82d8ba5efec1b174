using EngineApi.EventSystems;

namespace Client.Modes;

/// <summary>What a sign points to; a click on the sign leads there as well as walking does.</summary>
public interface IEntrance
{
    void Enter();
}

/// <summary>A sign that also works for the mouse.</summary>
public sealed class ClickableSign : ScriptBehaviour
{
    /// <summary>Who clicks again sooner than this fights before the sign, and doesn't want to go.</summary>
    private const float Pause = 0.5f;

    private double _lastClick = double.NegativeInfinity;

    /// <summary>Where it leads; the entrance is on this object.</summary>
    public GameObject? Door;

    /// <summary>Width and height.</summary>
    public Vector2 Size;

    protected override void Update()
    {
        if (!Input.GetMouseButtonDown(0) || EventSystem.current?.IsPointerOverGameObject() == true)
        {
            return;
        }
        var fights = Time.time - _lastClick < Pause;
        _lastClick = Time.time;
        if (!fights && IsUnderMouse())
        {
            Door.Alive()?.GetComponent<IEntrance>()?.Enter();
        }
    }

    private bool IsUnderMouse()
    {
        if (Camera.main is not { } camera)
        {
            return false;
        }
        var way = camera.ScreenPointToRay(Input.mousePosition).origin - transform.position;
        return Math.Abs(way.z) <= Size.x / 2 && Math.Abs(way.y) <= Size.y / 2;
    }
}
