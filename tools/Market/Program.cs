using System.Globalization;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Tools.Market;
using Morvek.Common;

const int MaxAbsence = 30;                  // hours between two visits
const int ClockError = 100 * 24;            // hours by which a wrong clock is ahead
const float WrongClockChance = 0.01f;       // per visit

if (args is not [var first, var second] || !int.TryParse(first, out int days) || days < 1 || !int.TryParse(second, out int seed))
{
    Console.Error.WriteLine("dotnet run -c Release --project tools/Market -- DAYS SEED");
    return 2;
}

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
HashSet<string> faults = [];
using var stage = new HeadlessStage { AllowsErrors = true };
GameLogger.LogMessageReceived += Note;
Log.Received += Note;
Rnd.Seed(seed);

new SceneObject(nameof(Localization)).Add<Localization>();
new SceneObject(nameof(TimeManager)).Add<TimeManager>().Initialize();
var visitor = new Visitor();
TimedStall[] stalls = [.. ShopState.Stalls.OfType<TimedStall>()];
RotationTrial[] rotations = [.. stalls.Where(RotationTrial.HasRotation).Select(stall => new RotationTrial(stall, faults))];
var free = new FreeSectionTrial(stalls, faults);
var chests = new ChestTrial(stalls);
foreach (var stall in stalls) stall.StartTimer();

int visits = 0, wrongClocks = 0;
for (int hours = 0; hours < days * 24;)
{
    int absence = Rnd.Random(1, MaxAbsence);
    hours += absence;
    Visit(absence);
    if (!Rnd.Chance(WrongClockChance)) continue;

    Visit(ClockError);
    wrongClocks++;

    // Let the game correct its clock. The most recent restock of each section is then in the future.
    stage.Stage.NotifyInterruption(0);
    Visit(0);
}

Console.WriteLine($"{visits} visits in {days} days, {visitor.PurchaseCount} purchases, {wrongClocks} wrong clocks");
bool isTrue = free.Print() & chests.Print();
foreach (var rotation in rotations) Console.WriteLine(rotation);
foreach (string fault in faults) Console.WriteLine(fault);
return isTrue && faults.Count == 0 ? 0 : 1;

void Visit(int hoursLater)
{
    visits++;
    stage.Frame(hoursLater * 3600 + 2);
    foreach (var stall in stalls.Where(static stall => stall.IsResetDue || stall.TimeLeft > stall.Period))
        faults.Add($"the timer of {stall.Section.SectionName} is stuck");
    free.ClaimAll();
    visitor.Buy(faults);
}

void Note(string text, string line, LogLevel level)
{
    if (level is LogLevel.Error or LogLevel.Exception) faults.Add($"{text}{line}");
}
