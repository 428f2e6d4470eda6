using System.Globalization;
using System.Runtime.CompilerServices;

namespace Kelthorn;

/// <summary>
/// Part of every program: numbers and dates become the same text on every system. What players read takes <c>Typefaces.Culture</c>, that of
/// the language they play in.
/// </summary>
internal static class InvariantCulture
{
    [ModuleInitializer]
    internal static void Begin()
    {
        _ = RegionInfo.CurrentRegion;       // the country is asked for only once, and would be found in the culture
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
    }
}
