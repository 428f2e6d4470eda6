namespace Morvek.Common;

public static class EnumExtensions
{
    /// <summary>Returns the name of an enum value, or an empty string if the value has no name.</summary>
    public static string GetName(this Enum value) => Enum.GetName(value.GetType(), value) ?? "";
}

public static class EnumExt
{
    /// <summary>
    /// Parses an enum value from a name, a number or comma-separated names. If parsing fails, <paramref name="result"/> is set to zero.
    /// </summary>
    public static bool TryParse<T>(string? value, bool ignoreCase, out T result) where T : struct, Enum => Enum.TryParse(value, ignoreCase, out result);
}
