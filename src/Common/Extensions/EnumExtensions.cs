namespace Morvek.Common;

public static class EnumExtensions
{
    /// <summary>Returns the name of an enumeration value, or an empty string if it has none.</summary>
    public static string GetName(this Enum value) => Enum.GetName(value.GetType(), value) ?? "";
}

public static class EnumExt
{
    /// <summary>Parses an enumeration value from a name, a number or comma-separated names. The result is zero if this fails.</summary>
    public static bool TryParse<T>(string? value, bool ignoreCase, out T result) where T : struct, Enum => Enum.TryParse(value, ignoreCase, out result);
}
