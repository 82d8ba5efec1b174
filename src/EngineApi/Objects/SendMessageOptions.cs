/*
 * Choice of whether a message must find a receiver; the default value, 0, requires one.
 */
namespace EngineApi;

public enum SendMessageOptions
{
    RequireReceiver = 0,
    DontRequireReceiver = 1,
}
