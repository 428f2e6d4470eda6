namespace Morvek.Common;

public static class TypeCodeUtils
{
    /// <summary>Whole numbers of 8 to 64 bits, enumerations over them, and their nullable forms.</summary>
    public static bool IsIntegerType(Type? type) =>
        type is not null && Type.GetTypeCode(Nullable.GetUnderlyingType(type) ?? type) is >= TypeCode.SByte and <= TypeCode.UInt64;
}
