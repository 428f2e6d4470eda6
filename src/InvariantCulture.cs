using System.Globalization;
using System.Runtime.CompilerServices;

namespace Kelthorn;

/// <summary>
/// Makes the program read and write numbers and dates the same way on all systems. This file is compiled into each project. Text for
/// players uses <c>Typefaces.Culture</c> instead, which matches their language.
/// </summary>
internal static class InvariantCulture
{
    [ModuleInitializer]
    internal static void Begin()
    {
        // .NET caches the player's region when it is first read. After the next line, it would be derived from the invariant culture.
        _ = RegionInfo.CurrentRegion;
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
    }
}
