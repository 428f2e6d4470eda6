using System.Globalization;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Tools.Odds;
using Morvek.Common;

// Number of times that each simulated player opens every type of chest and gift. By the end, the player owns nearly all items.
const int OpeningsPerPlayer = 100;

if (args is not [var first, var second] || !int.TryParse(first, out int openings) || openings < 1 || !int.TryParse(second, out int seed))
{
    Console.Error.WriteLine("dotnet run -c Release --project tools/Odds -- OPENINGS SEED");
    return 2;
}

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
HashSet<string> errors = [];
using var stage = new HeadlessStage { AllowsErrors = true };
GameLogger.LogMessageReceived += Note;
Log.Received += Note;
Rnd.Seed(seed);

ChestTrial[] chests = [.. SettingsProvider.GetChestMainSettings().ChestsInGame.Select(static chest => new ChestTrial(chest))];
GiftTrial firstGift = new(SettingsProvider.GetGiftSettings(GiftType.Gift_tutor));
GiftTrial[] gifts =
[
    .. Enum.GetValues<GiftType>()
        .Where(static gift => gift != GiftType.Gift_tutor)
        .Select(static gift => new GiftTrial(SettingsProvider.GetGiftSettings(gift))),
];
int arenas = SettingsProvider.GetGiftSettings(GiftType.Gift1).ArenaResourceBonus.Count;

for (int i = 0; i < openings; i++)
{
    if (i % OpeningsPerPlayer == 0) StartNewPlayer();
    foreach (var chest in chests) chest.Open();
    foreach (var gift in gifts) gift.Open(Rnd.Random(1, arenas));
}

Console.WriteLine($"{"",-34}{"promised",10}{"found",10}{"sigma",6}");
bool isTrue = true;
foreach (var chest in chests) isTrue &= chest.Print();
foreach (var gift in gifts.Append(firstGift)) isTrue &= gift.Print();
foreach (string error in errors) Console.WriteLine(error);
return isTrue && errors.Count == 0 ? 0 : 1;

// Creates a new player, who opens the first gift and then receives random arrows. A random share of the player's arrows and equipment is
// upgraded to the maximum level.
void StartNewPlayer()
{
    ProfileManager.SetProfile(new());
    ProfileManager.GrantStartProfileContent();
    firstGift.Open(arena: 1);
    foreach (var arrow in ConfigProvider.GetCloudArrowConfig().ArrowTypes)
        if (Rnd.Chance(0.4f)) ProfileManager.Profile.ArrowLevels[arrow.ArrowType] = 1;

    float improvedShare = Rnd.Random(0, 5) / 4f;
    var gear = SettingsProvider.GetUpgradeSettings().NonArrowUpgrades.Select(static gear => new Upgrade(gear.Type));
    foreach (var upgrade in gear.Concat(Upgrade.Arrows))
        if (upgrade.Level > 0 && Rnd.Chance(improvedShare))
            ProfileManager.SetUpgradeItemLevel(upgrade.Item, upgrade.MaxLevel, upgrade.Arrow);
}

void Note(string text, string line, LogLevel level)
{
    if (level is LogLevel.Error or LogLevel.Exception) errors.Add($"{text}{line}");
}
