namespace Client.Core.Legacy;

/// <summary>Constants and conversions for older code, which runs in logic steps of a fixed length.</summary>
public static class Util
{
    /// <summary>The length of a logic step in seconds.</summary>
    public const float deltaTime = 0.025f;

    public const float fps = 40;

    public const int fpsi = 40;

    private const float PixelsPerUnit = 100;

    /// <summary>The older code logs much, so this only works in debug builds.</summary>
    [System.Diagnostics.Conditional("DEBUG")]
    public static void Log(string text) => Debug.Log(text);

    /// <summary>Removes white space at the beginning.</summary>
    public static string SkipWhite(string str) => str.TrimStart();

    public static object? Create(string class_name) => Utils.Create(class_name);

    public static T Create<T>() where T : new() => new();

    public static byte[] ConvertToBytes(EnterRoomMsg message) => UtilsExtras.ConvertToBytes(message);

    public static EnterRoomMsg ConvertToRpc(byte[] bytes) => UtilsExtras.ConvertToRpc(bytes);

    public static float ClaculateDistance(Vector2 a, Vector2 b) => Vector2.Distance(a, b);

    public static float ClaculateDistance(Vector3 a, Vector3 b) => Vector3.Distance(a, b);

    public static float ClaculateDistance(Vector2 a, Vector3 b) => ClaculateDistance(b, a);

    /// <summary>The distance in x and y; the depth is ignored.</summary>
    public static float ClaculateDistance(Vector3 a, Vector2 b) => Vector2.Distance(new Vector2(a.x, a.y), b);

    public static float RangeLimit(float value, float min, float max) => value > max ? max : value < min ? min : value;

    public static int RangeLimit(int value, int min, int max) => value > max ? max : value < min ? min : value;

    public static double RangeLimit(double value, double min, double max) => value > max ? max : value < min ? min : value;

    /// <summary>The y at which a point appears when it is seen obliquely from above.</summary>
    public static float ConvertYZToView25DY(float y, float z) => y + z;

    /// <summary>The first point at the depth of the second.</summary>
    public static Vector3 Vector3To2DVector3(Vector3 v, Vector3 vv) => new(v.x, v.y, vv.z);

    /// <summary>The direction from one point to another in degrees; 0 for all directions along an axis.</summary>
    public static float GetDegree(Vector2 from, Vector2 to) => UtilsExtras.GetDegree(from, to);

    /// <summary>The same for two points seen from above.</summary>
    public static float GetAngle(Vector3 from, Vector3 to) => UtilsExtras.GetAngle(from, to);

    /// <summary>The name without its folders and its extension; a name without folders stays whole.</summary>
    public static string GetFileName(string file)
    {
        var slash = file.LastIndexOf('/');
        var dot = file.LastIndexOf('.');
        return slash < 0 ? file : dot > slash ? file[(slash + 1)..dot] : file[(slash + 1)..];
    }

    /// <summary>The folders with a trailing slash.</summary>
    public static string GetFilePath(string file) => file[..(file.LastIndexOf('/') + 1)];

    /// <summary>The number of complete logic steps in a time in seconds.</summary>
    public static int ConvertToFPS(float time) => (int)(time * fps);

    public static float ConvertToPixelPosition(float p) => p * PixelsPerUnit;

    public static Vector2 ConvertToPixelPosition(Vector2 p) => p * PixelsPerUnit;

    public static Vector3 ConvertToPixelPosition(Vector3 p) => new(p.x * PixelsPerUnit, p.y * PixelsPerUnit, p.z);

    public static float ConvertToEnginePosition(float p) => p / PixelsPerUnit;

    public static Vector2 ConvertToEnginePosition(Vector2 p) => p / PixelsPerUnit;

    public static Vector3 ConvertToEnginePosition(Vector3 p) => new(p.x / PixelsPerUnit, p.y / PixelsPerUnit, p.z);
}
