/*
 * Declares a settings record that adds no values to ConfigBase.
 */
namespace Client.Data;

[Spare]
public sealed class ConfigNet : ConfigBase;
