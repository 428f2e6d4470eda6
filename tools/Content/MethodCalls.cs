using System.Reflection;
using System.Reflection.Emit;

namespace Kelthorn.Tools.Content;

/// <summary>Finds method calls in compiled code.</summary>
internal static class MethodCalls
{
    private static readonly Dictionary<short, OpCode> opCodes = typeof(OpCodes).GetFields(BindingFlags.Public | BindingFlags.Static)
        .Select(static field => (OpCode)field.GetValue(null)!)
        .ToDictionary(static code => code.Value);

    /// <summary>Returns the key of every method that the given method calls. See <see cref="KeyOf"/>.</summary>
    public static IEnumerable<(Module Module, int Token)> FindIn(MethodBase method)
    {
        byte[] il = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        Type[]? typeArguments = method.DeclaringType?.GetGenericArguments();
        Type[]? methodArguments = method.IsGenericMethod ? method.GetGenericArguments() : null;

        for (int offset = 0; offset < il.Length;)
        {
            bool isTwoBytesLong = il[offset] == 0xFE;
            var code = opCodes[isTwoBytesLong ? (short)(0xFE00 | il[offset + 1]) : il[offset]];
            offset += code.Size;

            if (code.OperandType == OperandType.InlineMethod
                && method.Module.ResolveMethod(BitConverter.ToInt32(il, offset), typeArguments, methodArguments) is { } called)
            {
                yield return KeyOf(called);
            }

            offset += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(il, offset),
                _ => 4,
            };
        }
    }

    /// <summary>Returns a key that identifies a method. All instantiations of a generic method share the same key.</summary>
    public static (Module Module, int Token) KeyOf(MethodBase method) => (method.Module, method.MetadataToken);
}
