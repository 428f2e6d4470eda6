using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Progression;
using Kelthorn.Ui;

namespace Kelthorn.App;

/// <summary>All that the game makes by a path, and what answers for the messages of another player's game.</summary>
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
