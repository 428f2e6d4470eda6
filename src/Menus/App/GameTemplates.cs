using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Ui;

namespace Kelthorn.App;

/// <summary>All templates that the game makes objects from by their path.</summary>
public static class GameTemplates
{
    public static void Register()
    {
        GamePictures.Register();
        EnvironmentObject.Register();
        ArcherTemplates.Register();
        ArrowTemplates.Register();
        ShieldTemplates.Register();
        EffectTemplates.Register();
        LevelTemplates.Register();
        RoundUI.Register();
        MenuUI.Register();
        BpPurchaseVisual.Register();
        SeasonFilm.Register();
        BpHeaderPanel.Register();
        OverlayPopups.Register();
    }
}
