function OnInit()
	play(self, "green_smoke_bubble")
end
