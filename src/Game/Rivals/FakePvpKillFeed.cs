namespace Magpie.Rivals;

/// Not built yet: tells who has beaten whom. Until there are rivals there is nothing to tell.
public static class FakePvpKillFeed
{
    public static void ReportKill(string killerName, string victimName, bool isLocalPlayerKiller) { }
}
