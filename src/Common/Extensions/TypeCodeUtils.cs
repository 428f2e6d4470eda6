namespace Morvek.Common;

public static class TypeCodeUtils
{
    /// <summary>Whether a type is an integer of 8 to 64 bits or an enumeration. It may be nullable.</summary>
    public static bool IsIntegerType(Type? type) =>
        type is not null && Type.GetTypeCode(Nullable.GetUnderlyingType(type) ?? type) is >= TypeCode.SByte and <= TypeCode.UInt64;
}
