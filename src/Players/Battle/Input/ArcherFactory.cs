using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Puts archers on the platforms, together with who moves them.</summary>
public static class ArcherFactory
{
    private const string DefaultTemplate = "Archer";

    /// <summary>A player, or a bot that poses as one.</summary>
    /// <param name="setup"><see cref="InputSetup"/> or <see cref="BotSetup"/>.</param>
    public static ArcherController CreateFromStartData(Location location, PlayerStartSyncData data, ArcherControllerKind kind, object setup) =>
        CreateArcher(Describe(location, data), kind, setup);

    /// <summary>An archer with everything given.</summary>
    public static ArcherController CreateArcher(ArcherSetup archer, ArcherControllerKind kind, object setup) => AttachController(CreateAlone(archer, kind), kind, setup);

    /// <summary>A doll.</summary>
    /// <param name="template">Below "Prefabs/Archers/".</param>
    public static ArcherController CreateTarget(ArcherSetup archer, BotSetup setup, string template) =>
        AttachController(CreateAlone(archer, ArcherControllerKind.AI, template), ArcherControllerKind.AI, setup);

    /// <summary>An archer whom nobody moves yet.</summary>
    public static Archer CreateAlone(ArcherSetup archer, ArcherControllerKind kind, string template = DefaultTemplate) =>
        Archer.Create(archer, kind, LevelController.I.GetArcherPoint(archer.Location), template);

    /// <summary>From now on this one moves the archer.</summary>
    public static ArcherController AttachController(Archer archer, ArcherControllerKind kind, object setup)
    {
        ArcherController controller = kind switch
        {
            ArcherControllerKind.Input => new ArcherInputController { Archer = archer },
            ArcherControllerKind.AI => new ArcherAIController { Archer = archer },
            ArcherControllerKind.Remote => new RemoteArcherController { Archer = archer },
            _ => throw new UnsupportedValueException(kind),
        };
        archer.Body.Object.Add(controller);
        controller.Setup(setup);
        return controller;
    }

    /// <summary>What a player brings along, worked out from the levels of his things.</summary>
    public static ArcherSetup Describe(Location location, PlayerStartSyncData data) => new()
    {
        Name = data.PlayerName,
        PlayerLevel = data.CharLevel,
        Location = location,
        Health = ConfigProvider.GetCharParams(data.Heart).Health,
        Shield = ConfigProvider.GetShieldParams(data.ShieldLevel).ShieldValue,
        Bow = data.Customization.bow,
        BowLevel = data.BowLevel,
        BowParams = ConfigProvider.GetBowParams(data.BowLevel),
        Look = new(data.Customization.hat, data.Customization.glasses, data.Customization.beard),
        Arrows = [.. data.Arrowheads, .. data.RandomArrowheads],
        Flag = FlagPicture.Decode(data.FlagData.Texture) ?? FlagPicture.CreateBlank(),
        FlagExpBonus = ConfigProvider.GetFlagParams(data.FlagData.Level).ExpBonus,
    };
}
