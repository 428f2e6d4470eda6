/*
 * Tests strings for content: null and "" fail, while whitespace alone passes.
 */
using System.Diagnostics.CodeAnalysis;

namespace Morvek.Common;

public static class StringExtensions
{
    public static bool HasData([NotNullWhen(true)] this string? text) => !string.IsNullOrEmpty(text);
}
