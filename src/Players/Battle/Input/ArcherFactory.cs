using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Creates the archers of a battle and their controllers.</summary>
public static class ArcherFactory
{
    private const string DefaultTemplate = "Archer";

    /// <summary>Creates an archer and their controller from player or bot data.</summary>
    /// <param name="location">The archer's side, and their index on that side.</param>
    /// <param name="data">Name, levels and equipment.</param>
    /// <param name="kind">Whether a player, a bot or the opponent's client controls the archer.</param>
    /// <param name="setup">An <see cref="InputSetup"/> or a <see cref="BotSetup"/>, depending on the kind of controller.</param>
    public static ArcherController CreateFromStartData(Location location, PlayerStartSyncData data, ArcherControllerKind kind, object setup) =>
        CreateArcher(CreateSetup(location, data), kind, setup);

    /// <summary>Creates an archer and their controller.</summary>
    /// <param name="archer">Name, health and equipment.</param>
    /// <param name="kind">Whether a player, a bot or the opponent's client controls the archer.</param>
    /// <param name="setup">An <see cref="InputSetup"/> or a <see cref="BotSetup"/>, depending on the kind of controller.</param>
    public static ArcherController CreateArcher(ArcherSetup archer, ArcherControllerKind kind, object setup) =>
        AttachController(CreateWithoutController(archer, kind), kind, setup);

    /// <summary>Creates a training dummy.</summary>
    /// <param name="archer">Name, health and equipment.</param>
    /// <param name="setup">Settings of the bot that controls the dummy.</param>
    /// <param name="template">Name of a template from <see cref="ArcherTemplates"/>, without the folder.</param>
    public static ArcherController CreateTarget(ArcherSetup archer, BotSetup setup, string template) =>
        AttachController(CreateWithoutController(archer, ArcherControllerKind.AI, template), ArcherControllerKind.AI, setup);

    /// <summary>Creates an archer without a controller.</summary>
    /// <param name="archer">Name, health and equipment.</param>
    /// <param name="kind">Kind of controller that the archer will get.</param>
    /// <param name="template">Name of a template from <see cref="ArcherTemplates"/>, without the folder.</param>
    public static Archer CreateWithoutController(ArcherSetup archer, ArcherControllerKind kind, string template = DefaultTemplate) =>
        Archer.Create(archer, kind, LevelController.I.GetArcherPoint(archer.Location), template);

    /// <summary>Adds a controller to an archer.</summary>
    /// <param name="archer">An archer without a controller.</param>
    /// <param name="kind">Whether a player, a bot or the opponent's client controls the archer.</param>
    /// <param name="setup">An <see cref="InputSetup"/> or a <see cref="BotSetup"/>, depending on the kind of controller.</param>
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

    /// <summary>Creates an archer's setup from player or bot data. Health, shield and bow depend on the levels in that data.</summary>
    public static ArcherSetup CreateSetup(Location location, PlayerStartSyncData data) => new()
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
