namespace Client.Player;

/// <summary>The movement input of a character: a stick from -1 to 1 and a jump button.</summary>
/// <param name="X">Above 0 is to the right.</param>
/// <param name="Y">Below -0.5 is a crouch, above 0 a jump.</param>
/// <param name="Jump">True while the button is held.</param>
public readonly record struct MoveInput(float X, float Y, bool Jump);
