using System.Globalization;
using System.Runtime.CompilerServices;

namespace Kelthorn;

/// <summary>
/// Makes the invariant culture the default, so that numbers and dates are parsed and formatted the same way on all systems. This file is
/// compiled into every project. Text shown to players uses <c>Typefaces.Culture</c> instead, which matches their language.
/// </summary>
internal static class InvariantCulture
{
    [ModuleInitializer]
    internal static void Begin()
    {
        // .NET caches the player's region when it is first read. Read it before changing the culture, or it would be derived from the
        // invariant one.
        _ = RegionInfo.CurrentRegion;
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
    }
}
