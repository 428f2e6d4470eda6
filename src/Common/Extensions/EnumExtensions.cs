namespace Morvek.Common;

public static class EnumExtensions
{
    /// <summary>Empty for a value without a name.</summary>
    public static string GetName(this Enum value) => Enum.GetName(value.GetType(), value) ?? "";
}

public static class EnumExt
{
    /// <summary>Takes a name, a number, or names with commas between them. On failure the result is the zero value.</summary>
    public static bool TryParse<T>(string? value, bool ignoreCase, out T result) where T : struct, Enum => Enum.TryParse(value, ignoreCase, out result);
}
