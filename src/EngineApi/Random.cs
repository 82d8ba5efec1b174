/*
 * Declares a static class without members, under the name EngineApi.Random.
 */
namespace EngineApi;

public static class Random { }
