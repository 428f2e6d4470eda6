using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Progression;
using Kelthorn.Ui;

namespace Kelthorn.App;

/// <summary>
/// Registers everything that the game creates by name: images, object templates, and the channels that handle the opponent's messages.
/// </summary>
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
        BackTemplates.Register();
        ObstacleTemplates.Register();
        RoundUI.Register();
        MsgChannelFactory.Register();

        MenuUI.Register();
        BpPurchaseVisual.Register();
        SeasonFilm.Register();
        BpHeaderPanel.Register();
        OverlayPopups.Register();
    }
}
