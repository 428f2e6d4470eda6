namespace Morvek.Common;

public static class TypeCodeUtils
{
    /// <summary>Whether a type is an enum or an integer type of 8 to 64 bits. Also true for nullable versions of these types.</summary>
    public static bool IsIntegerType(Type? type) =>
        type is not null && Type.GetTypeCode(Nullable.GetUnderlyingType(type) ?? type) is >= TypeCode.SByte and <= TypeCode.UInt64;
}
