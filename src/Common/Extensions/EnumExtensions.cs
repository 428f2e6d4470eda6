namespace Morvek.Common;

public static class EnumExtensions
{
    /// <summary>Returns the name of an enumeration value, or an empty string if it has none.</summary>
    public static string GetName(this Enum value) => Enum.GetName(value.GetType(), value) ?? "";
}

public static class EnumExt
{
    /// <summary>Parses a name, a number, or several names separated by commas. If this fails, the result is the zero value.</summary>
    public static bool TryParse<T>(string? value, bool ignoreCase, out T result) where T : struct, Enum => Enum.TryParse(value, ignoreCase, out result);
}
