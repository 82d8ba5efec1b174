namespace Wire;

/// <summary>An object that writes itself as a whole battle message, and reads itself from one.</summary>
public interface CustomMsgObject
{
    /// <summary>Writes the type byte and the first values.</summary>
    void Encode(MsgStream ms);

    /// <summary>Reads the first values; the type byte has been read already.</summary>
    void Decode(MsgStream ms);

    /// <summary>Writes all further values, right after <see cref="Encode"/>.</summary>
    void CustomEncode(MsgStream ms);

    /// <summary>Reads all further values, right after <see cref="Decode"/>.</summary>
    void CustomDecode(MsgStream ms);
}
