namespace Client.Ui;

/// <summary>Distinguishes taps from swipes. Long presses count as taps, and so do horizontal and vertical swipes of a finger.</summary>
internal sealed class TapDetector
{
    /// <summary>
    /// A longer movement is a swipe: of the mouse on either axis between two frames, of a finger on both axes until it is lifted. For a canvas of the designed
    /// size.
    /// </summary>
    private const float MaxTapMovement = 8;

    /// <summary>Where the finger went down; for the mouse, its position in the last frame.</summary>
    private Vector2 _lastPos;
    private bool _isPressed;
    private bool _isSwipe;

    public bool UsesTouch { get; set; } = true;

    /// <summary>The position of a tap that has ended in this frame; null if there is none.</summary>
    /// <param name="scale">The size of the canvas, relative to the designed size.</param>
    public Vector2? Read(Vector2 scale)
    {
        var maxMovement = scale * MaxTapMovement;
        return UsesTouch && Input.touchCount > 0 ? ReadFinger(Input.GetTouch(0), maxMovement) : ReadMouse(Input.mousePosition, maxMovement);
    }

    private Vector2? ReadFinger(in Touch touch, Vector2 maxMovement)
    {
        switch (touch.phase)
        {
            case TouchPhase.Began:
                (_lastPos, _isPressed) = (touch.position, true);
                return null;
            case TouchPhase.Ended when _isPressed:
                _isPressed = false;
                var movement = touch.position - _lastPos;
                // Fingers roll: only a movement on both axes is certainly a swipe.
                return MathF.Abs(movement.x) > maxMovement.x && MathF.Abs(movement.y) > maxMovement.y ? null : touch.position;
            default:
                return null;
        }
    }

    private Vector2? ReadMouse(Vector2 position, Vector2 maxMovement)
    {
        if (Input.GetMouseButtonDown(0))
        {
            (_lastPos, _isPressed, _isSwipe) = (position, true, false);
        }
        if (_isPressed && Input.GetMouseButton(0))
        {
            var movement = position - _lastPos;
            _isSwipe |= MathF.Abs(movement.x) > maxMovement.x || MathF.Abs(movement.y) > maxMovement.y;
            _lastPos = position;
        }
        if (!_isPressed || !Input.GetMouseButtonUp(0))
        {
            return null;
        }
        _isPressed = false;
        return _isSwipe ? null : _lastPos;
    }
}
