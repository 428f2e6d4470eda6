using Kelthorn.Tools.Saving;

const string usage = """
    dotnet run -c Release --project tools/Saving -- TIMES [FOLDER] [--levels] [--full]

    Repeatedly starts a game that opens chests, buys things and saves without pause, and kills it at a random moment. The next game must find everything
    that was reported as saved. Each chest must be either closed or completely opened, and each purchase either completed or not made at all.
      TIMES     number of games to kill
      FOLDER    where the games save; a temporary folder by default
      --levels  collect level rewards instead; each must be either still on the level map or with the player
      --full    keep the disk of FOLDER full, so that most saves fail; use a small, separate disk: mount -t tmpfs -o size=1m tmpfs FOLDER
    """;

if (args is [ShopGame.Command, var playerFolder]) return ShopGame.Play(playerFolder);
if (args is [LevelMapGame.Command, var climberFolder]) return LevelMapGame.Play(climberFolder);

bool isFull = args.Contains("--full");
string player = args.Contains("--levels") ? LevelMapGame.Command : ShopGame.Command;
string[] others = [.. args.Except(["--full", "--levels"])];
if (others.Length is < 1 or > 2 || !int.TryParse(others[0], out int times) || (isFull && others.Length < 2))
{
    Console.Error.WriteLine(usage);
    return 2;
}

string folder = others.Length == 2 ? others[1] : Directory.CreateTempSubdirectory("kelthorn-saving-").FullName;
var trial = new KillTrial(player, folder, isFull ? new DiskFiller(folder) : null);
bool isPassed = trial.Run(times);
Console.WriteLine(trial);
if (others.Length < 2) Directory.Delete(folder, recursive: true);
return isPassed ? 0 : 1;
