namespace Morvek.Common;

/// <summary>A choice met a value, mostly of an enumeration, that it doesn't handle.</summary>
public sealed class UnsupportedValueException(object value) : Exception($"Unsupported value for {value.GetType().FullName}: {value}");
