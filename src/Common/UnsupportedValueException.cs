namespace Morvek.Common;

/// <summary>Thrown for a value that the code doesn't handle, such as an unexpected enum value.</summary>
public sealed class UnsupportedValueException(object value) : Exception($"Unsupported value for {value.GetType().FullName}: {value}");
