using System.Globalization;
using System.Runtime.CompilerServices;

namespace Kelthorn;

/// <summary>
/// Makes every program read and write numbers and dates the same way on all systems. This file is compiled into each project. Text for
/// players uses <c>Typefaces.Culture</c> instead, which matches their language.
/// </summary>
internal static class InvariantCulture
{
    [ModuleInitializer]
    internal static void Begin()
    {
        // .NET determines the player's region only once. After the next line, it would derive the region from the invariant culture.
        _ = RegionInfo.CurrentRegion;
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
    }
}
