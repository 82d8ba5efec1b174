namespace Wire;

/// <summary>An object that writes itself as a whole battle message, its type byte included.</summary>
public interface CustomMsgObject
{
    void Encode(MsgStream ms);

    void Decode(MsgStream ms);

    void CustomEncode(MsgStream ms);

    void CustomDecode(MsgStream ms);
}
