using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.App;

/// <summary>All templates that the game makes objects from by their path.</summary>
public static class GameTemplates
{
    public static void Register()
    {
        ArcherTemplates.Register();
        ArrowTemplates.Register();
        ShieldTemplates.Register();
        EffectTemplates.Register();
    }
}
