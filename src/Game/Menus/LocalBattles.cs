using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>Buttons that lead into the battles that need nobody elsewhere.</summary>
internal static class LocalBattles
{
    private const int FriendArena = -1, TrainingArena = -2;
    private const float Width = 400;

    public static SceneObject Build(PageMaker make, RectTransform page)
    {
        var list = new SceneObject("Battles", page).Rect;
        list.Pivot = new(0, 1);
        list.Anchor(0, 1).AnchoredPosition = new(Style.Side, -176);
        list.Object.Add(new VerticalLayout { Spacing = 26 });
        list.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
        AddButton(make, list, "arenaName_TwoPlayers", Icon.Swap, () => Begin(GameMode.WithFriendOffline, FriendArena));
        AddButton(make, list, "arenaName_Training", Icon.Target, () => Begin(GameMode.Training, TrainingArena));
        AddButton(make, list, "", Icon.Head, () => Begin(GameMode.Doll, TrainingArena));
        return list.Object;
    }

    private static void AddButton(PageMaker make, RectTransform list, string key, Icon icon, Action begin)
    {
        var button = make.Button(list, key, icon);
        button.Object.Add(new LayoutElement { PreferredWidth = key == "" ? Style.Touch : Width, PreferredHeight = 84 });
        button.Clicked += begin;
    }

    private static void Begin(GameMode mode, int arena)
    {
        MultiplayerStuff.End();
        VersusScreen.SetEntry(arena, VersusScreen.State.Entering);
        PendingBattleMode.Set(mode);
        SceneLoader.LoadSceneWithMapText(SceneId.Round);
    }
}
