namespace Morvek.Common;

public static class TypeCodeUtils
{
    /// <summary>Whether a type is an enumeration or an integer type of 8 to 64 bits. Nullable versions count, too.</summary>
    public static bool IsIntegerType(Type? type) =>
        type is not null && Type.GetTypeCode(Nullable.GetUnderlyingType(type) ?? type) is >= TypeCode.SByte and <= TypeCode.UInt64;
}
