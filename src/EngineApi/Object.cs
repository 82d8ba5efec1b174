/*
 * Serves as the common base class of Component and GameObject.
 */
namespace EngineApi;

public class Object { }
