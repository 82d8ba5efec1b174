namespace Client.Script;

/// <summary>Bit operations for scripts. Only the low 31 bits of a result and the low 5 of a shift count are used.</summary>
public static class LuaBits
{
    public static int AND(int a, int b) => Positive(a & b);

    public static int OR(int a, int b) => Positive(a | b);

    public static int XOR(int a, int b) => Positive(a ^ b);

    public static int NOT(int a) => Positive(~a);

    public static int SHIFTR(int a, int n) => Positive(a >> n);

    public static int SHIFTL(int a, int n) => Positive(a << n);

    public static bool BitIsZero(int a, int n) => (a & 1 << n) == 0;

    public static int SetBitZero(int a, int n) => Positive(a & ~(1 << n));

    public static int SetBitOne(int a, int n) => Positive(a | 1 << n);

    private static int Positive(int value) => value & int.MaxValue;
}
